/*
 * Checks the bodies of chat messages, both recorded voice and JSON behind a marker. Each is
 * written and read back, and then damaged input must come out as nothing to play or show.
 */
#include "game/features/chat/voice/AudioEncodingUtils.h"
#include "game/localization/Translator.h"
#include "game/player/contacts/ChatMessageJson.h"

#include <gtest/gtest.h>

namespace kivo {

TEST(VoiceBodies, HaveASlotOfTwentyBytesForTwentySamples) {
    // The last 10 samples fill no slot and are dropped: 24,000 samples make 1,200 slots of twenty
    // bytes. Decoding yields one slot's worth of samples less.
    const std::string body = AudioEncodingUtils::EncodeSamples(std::vector<float>(24'010, 0.25f));
    EXPECT_EQ(body.size(), 24'000u);
    EXPECT_EQ(AudioEncodingUtils::DecodeToSamples(body).size(), 24'000u - 20);
}

TEST(VoiceBodies, ThatAreEndlessOrEmptyAreNotPlayed) {
    EXPECT_TRUE(AudioEncodingUtils::DecodeToSamples("").empty());
    EXPECT_FALSE(AudioEncodingUtils::HasPlayableLength(std::string(50'000'000, 'x')));
}

TEST(VoiceBodies, ThatAreDamagedAreNotPlayed) {
    const std::string body = AudioEncodingUtils::EncodeSamples(std::vector<float>(2'400, 0.25f));
    // One lone slot, a length that is no multiple of twenty, and bytes that hold no sound.
    for (const std::string& damaged : {body.substr(0, 20), body.substr(0, 1'001), std::string(200, '\xFF')})
        EXPECT_TRUE(AudioEncodingUtils::DecodeToSamples(damaged).empty()) << damaged.size();
}

TEST(MessageBodies, AreReadAsTheyWereWritten) {
    // The quotes must be escaped in the JSON and come back unchanged.
    const std::string address = "https://example.org/a?b=\"c\"";
    const auto read =
        ChatMessageJsonWithUrl::FromText(ChatMessageJsonWithUrl(CustomJsonType::IMAGE, address).ToMessage());
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Type, CustomJsonType::IMAGE);
    EXPECT_EQ(read->Url, address);
}

TEST(MessageBodies, AreNothingForTypedOrBrokenText) {
    const std::string marker(ChatMessageJsonBase::MESSAGE_WITH_JSON_PREFIX);
    // Valid JSON without the marker is still typed text. The long row of brackets must fail
    // without using up the stack.
    for (const std::string& text :
         {std::string("{\"Type\":1}"), marker, marker + "{", marker + "[1]", marker + std::string(100'000, '[')})
        EXPECT_FALSE(ChatMessageJson::FromText(text)) << text.substr(0, 30);
}

TEST(MessageBodies, AreAnnouncedInTheOrderOfTheGamesLanguage) {
    // The translator is shared, so the language is set before the text is asked for. In an English
    // sentence the Hebrew name has its letters reversed and its space replaced by U+2005.
    Translator::Instance().SetLanguage("en", false);
    const auto sender = Shared<DataMainServer::UserRep>::New();
    sender->Name = "דנה כהן";
    EXPECT_EQ(ChatMessageJson(CustomJsonType::DEPRECATED_IMAGE).GetMessageBody(sender), "ןהכ\u2005הנד sent something.");
}

}
