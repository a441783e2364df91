namespace cpp DataMainServer.PiggyBank

struct PiggyBankInfo {
  1: optional i64 PiggyBankUserEarnedCoins // the piggy can be broken once this reaches the base coins
  2: optional i64 PiggyBankBaseCoins
  3: optional i64 PiggyBankTotalCoins // what breaking it pays
}
