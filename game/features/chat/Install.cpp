/*
 * Binds the services of the chat and ties it to the menu, the game and the entrances that lead to
 * it. Project-wide bindings come first, then what belongs to single scenes and slots, and the
 * entrances last. Those that open a conversation directly ask for the ConversationPanelGetter only
 * when used, so the place is chosen at that moment.
 */
#include "game/features/chat/ConversationPanelGetter.h"
#include "game/features/chat/ConversationServices.h"
#include "game/features/chat/MainMenuFriendsPanel.h"
#include "game/features/chat/composing/MessageSender.h"
#include "game/features/chat/composing/UploadDataHelper.h"
#include "game/features/chat/messages/MessageTranslator.h"
#include "game/features/chat/voice/VoiceDevices.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/Entrances.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void Chat(Container& project) {
    project.Bind<MessageNotificationDisplayer>();
    project.Bind<ConversationsManager>().Eager(); // it listens for blocks
    project.Bind<ConversationMessagesCache>().Eager();
    project.Bind<MainServerTranslatorCached>().Only<ITranslator>().Eager();
    project.Bind<UploadDataHelper>().Only<IUploadDataHelper>().Eager();
    project.Bind<MediaSender>();
    // Both branches bind the same two interfaces, so whoever asks for a recorder or for access
    // need not know the platform. A new pair has to be added to both.
    if (Device::Current().platform == Platform::Browser) {
        project.Bind<MicrophoneClipRecorderWebGl>().OnNewObject().Only<IMicrophoneClipRecorder>();
        project.Bind<MicrophoneAccessRequesterWebGl>().OnNewObject().Only<IMicrophoneAccessRequester>();
    } else {
        project.Bind<MicrophoneClipRecorder>().OnNewObject().Only<IMicrophoneClipRecorder>();
        project.Bind<MicrophoneAccessRequester>().OnNewObject().Only<IMicrophoneAccessRequester>();
    }
    project.Bind<AudioClipPlayer>().OnNewObject().Only<IAudioClipDecoder>();
    // The entrances below and MainMenuFriendsPanel ask for the class itself, so it has to be found
    // under its own type besides the two interfaces.
    project.Bind<ConversationPanelGetter>().As<IConversationPanels, IBannerConversations>().Eager();

    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<MainMenuFriendsPanel>().FromScene(); });
    ForScene(project, "Game",
             [](Container& scene) { scene.Bind<RecordingAudioTransition>().FromTemplate("UI/Chat/RecordingAudio"); });
    FillSlot(project, "PauseMenu", "UI/Chat/Conversations");
    FillSlot(project, "OpponentSeat", "UI/Chat/SeatButtons");

    Entrances& entrances = *project.Get<Entrances>();
    entrances.FriendsPanel.LeadsTo([](Container& scene) { scene.Get<ConversationPanelGetter>()->Show(); });
    entrances.PrivateChat.LeadsTo([](Container& scene, const Shared<DataMainServer::UserRep>& recipient) {
        scene.Get<ConversationPanelGetter>()->ShowConversation(recipient);
    });
    entrances.ClubChat.LeadsTo([](Container& scene) {
        // While steps of the opening are waiting, the club chat goes in front of them as a step of
        // its own. With three waiting it becomes the first of four, and the others follow once it
        // is closed. With none waiting it opens directly.
        if (auto* opening = scene.TryGet<StartSequence>(); opening && opening->GetCount() > 0)
            opening->Insert(0, std::make_shared<OpenClubChatAndWaitTillClosed>());
        else
            scene.Get<ConversationPanelGetter>()->ShowClubConversation();
    });
}

}
