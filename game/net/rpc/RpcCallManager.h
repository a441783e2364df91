#pragma once
#include "game/net/rpc/RpcCall.h"

#include <deque>
#include <thread>
#include <unordered_map>
#include <unordered_set>

namespace kivo {

enum class RpcDebugMode {
    OFF,
    PROCESS_EVERY_1SEC,
    PROCESS_EVERY_4SECS,
    DELAY_SENDS_BY_100MSEC,
    DELAY_SENDS_BY_1SEC,
    DELAY_SENDS_BY_4SECS
};
enum class RpcLogMode { OFF, LOG_RPC_AND_EVENTS, LOG_RPC_CALLS_AND_SENDS_ONLY };

// The engine of one server connection: hands out call ids, matches answers to calls, times calls out and resends them,
// and delivers pushed events, all once a frame. Everything runs on the thread that made it.
class RpcCallManager : public IRpcCallManager {
public:
    static constexpr std::uint8_t CALL_TYPE_REQUEST = 0;
    static constexpr std::uint8_t CALL_TYPE_RESPONSE_SUCCESS = 1;
    static constexpr std::uint8_t CALL_TYPE_RESPONSE_ERROR = 2;

    explicit RpcCallManager(double defaultTimeoutSecs);
    ~RpcCallManager() override;
    RpcCallManager(const RpcCallManager&) = delete;

    RpcDebugMode DebugMode = RpcDebugMode::OFF;
    RpcLogMode LogMode = RpcLogMode::OFF;

    // Takes the short line about every message that a crash report carries.
    static std::function<void(const std::string&)> CrashReportLine;

    std::shared_ptr<RpcScheduledCall> RpcCall(int messageId, wire::SharedRecord requestData,
                                              std::function<void(ByteView)> onResponse,
                                              std::function<void()> onError) override;
    void OneWay(int messageId, wire::SharedRecord data) override;
    void RegisterMessageName(int messageId, std::string name) override;
    void RegisterHandler(int messageId, RpcCallEventHandler handler) override;
    void RegisterRpcMessageId(int messageId) override;
    void RegisterMessageDeserializer(int messageId, RpcMessageDeserializeHandler handler) override;
    const std::string& GetMessageName(int messageId) const override;

    // A changed writer fails or resends what was sent over the old one; events not yet delivered are dropped.
    void SetWriter(IServiceWriter* writer);

    // While paused, only events with these message ids are delivered; the others wait.
    void PauseEventCallbacks(std::vector<int> pauseIgnoreEventIds = {});
    void ResumeEventCallbacks();

    void Update(double deltaTime);
    void ProcessMessage(int messageId, ByteView data);

    // Calls that come out as told, without a server.
    template <class T> kivo::RpcCall<T> MockRpcCallSuccess(Shared<T> response, double delay) {
        return kivo::RpcCall<T>(Mock(response, delay));
    }
    template <class T> kivo::RpcCall<T> MockRpcCallFail(double delay) { return kivo::RpcCall<T>(Mock({}, delay)); }

private:
    using Call = std::shared_ptr<RpcScheduledCall>;
    using State = RpcScheduledCall::State;
    struct ScheduledWriteOperation {
        int MessageId;
        Bytes Data;
        Call RpcCall;               // none for a one-way message
        wire::SharedRecord Payload; // for the log
    };
    struct DelayedWriteOperation {
        double DelayTimeLeft;
        ScheduledWriteOperation WriteOp;
    };
    struct ScheduledEventCallbacks {
        int MessageId;
        Bytes Data;
    };
    struct Resend {
        double due;
        Call call;
    };
    struct MockAnswer {
        double due;
        std::function<void()> action;
    };

    void CheckThread() const;
    Call MakeCall(int messageId);
    void Enter(const Call& call);
    bool Remove(const Call& call);
    std::vector<Call> Outstanding(const std::function<bool(const RpcScheduledCall&)>& wanted) const;
    void ScheduleWriteOperation(ScheduledWriteOperation operation);

    void AnswerMocks();
    void SendAgain();
    void FailTimedOutCalls();
    void ReleaseDelayedWrites(double deltaTime);
    bool IsBetweenIntervals(double deltaTime);
    void DeliverEvents();
    void Deliver(const ScheduledEventCallbacks& event);
    void WriteQueue();
    bool IsHeldBack(const RpcScheduledCall& call) const;
    void Write(ScheduledWriteOperation& operation);
    void ProcessAnswer(int messageId, ByteView data);
    void Fail(const Call& call);
    void SendLater(const Call& call, double delay);
    void HandleRpcErrorWithRetryMechanism(const Call& call);
    std::string Decode(int messageId, ByteView data) const;

    std::shared_ptr<RpcCallInternals> Mock(wire::SharedRecord response, double delay); // fails without a response

    IServiceWriter* writer = nullptr;
    std::int16_t nextCallId = 0;
    double debugModeTimeAcc = 0;
    double internalTime = 0;
    double defaultTimeoutSecs;
    std::thread::id createdThreadId = std::this_thread::get_id();

    std::unordered_map<std::int16_t, Call> scheduledRpcCalls;
    std::uint64_t lastOrder = 0;
    std::shared_ptr<double> earliestExpiry;
    std::vector<ScheduledWriteOperation> scheduledWriteOperations, tmpWriteOps;
    std::vector<DelayedWriteOperation> delayedWriteOperations;
    std::vector<Resend> resends;
    std::vector<MockAnswer> mockAnswers;
    std::deque<ScheduledEventCallbacks> scheduledEventCallbacks;

    std::unordered_set<int> rpcMessageIds;
    std::unordered_map<int, RpcCallEventHandler> eventHandlers;
    std::unordered_map<int, std::string> messageNames;
    std::unordered_map<int, RpcMessageDeserializeHandler> messageDeserializers;

    bool pauseEventCallbacks = false;
    std::vector<int> pauseIgnoreEventIds;
};

}
