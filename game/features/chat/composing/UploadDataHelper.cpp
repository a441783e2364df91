/*
 * Stores bytes on the web in three steps: BeginUpload gets an address to write to and an object
 * id, an HTTP PUT sends the bytes there, and FinalizeUpload turns the id into the final address
 * for onDone. Pictures are shrunk and encoded as JPEG first, while recordings go as they are. Each
 * step starts only from the success of the one before, and a failure in one of them is logged and
 * handed to onFailed.
 */
#include "game/features/chat/composing/UploadDataHelper.h"

#include "engine/draw/Pictures.h"
#include "engine/net/Http.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/DataUploadService.h"

namespace kivo {

namespace upload_wire = DataMainServer::DataUploadService;

// Gives both server calls the same treatment: they wait for authentication, may be retried, and
// log before passing a failure on. problem is kept as a pointer and has to be a literal.
template <class Res> static RpcCall<Res> Patiently(const RpcCall<Res>& call, const char* problem, Callback<> onFailed) {
    return call.NotSettingTargetOnPurpose().DelayUntilAuthenticated().RetryUponFailure(1).OnFailed([problem, onFailed] {
        LogUtil::LogError(problem);
        onFailed();
    });
}

void UploadDataHelper::Inject(Container& c) {
    c(_mainServer);
}

std::string UploadDataHelper::Folder() {
    return Endpoints::Web("/files/", Deployment::Current().URL_UPLOADS);
}

PixelImage UploadDataHelper::Shrink(const PixelImage& picture) {
    const int longest = std::max(picture.width, picture.height);
    if (longest <= MAX_IMAGE_WITH_OR_HEIGHT_PIXELS)
        return picture;
    // A picture of 1800 by 1200 gets a scale of 0.5 and becomes 900 by 600.
    const double scale = static_cast<float>(MAX_IMAGE_WITH_OR_HEIGHT_PIXELS) / static_cast<float>(longest);
    // Lengths are cut to whole pixels but never reach 0: 9000 by 5 has a scale of 0.1, and its
    // height of 0.5 becomes 1.
    const auto scaled = [scale](int length) { return std::max(static_cast<int>(scale * length), 1); };
    PixelImage small{scaled(picture.width), scaled(picture.height), {}, picture.multiplied};
    small.pixels.reserve(std::size_t{4} * small.width * small.height);
    // Takes the source pixel under the middle of the new one. From 4 to 2 pixels, places 0 and 1
    // read 1 and 3. As place is below `to`, the result stays below `from`.
    const auto nearest = [](int place, int from, int to) { return (2 * place + 1) * from / (2 * to); };
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x) {
            // The wider type keeps the offset below from being calculated in int, which a very
            // large picture could overflow. Each pixel takes four bytes, and rows follow each
            // other without gaps.
            const std::ptrdiff_t row = nearest(y, picture.height, small.height);
            const auto pixel =
                picture.pixels.begin() + 4 * (row * picture.width + nearest(x, picture.width, small.width));
            small.pixels.insert(small.pixels.end(), pixel, pixel + 4);
        }
    return small;
}

void UploadDataHelper::UploadImage(const PixelImage& picture, OnUploadSuccess onDone, Callback<> onFailed) {
    Upload(DataType::PRIVATE_CHAT_PHOTO, EncodeJpeg(Shrink(picture), JPG_COMPRESSIONS_QUALITY), onDone, onFailed);
}

void UploadDataHelper::UploadVoicePrivateChat(std::string body, OnUploadSuccess onDone, Callback<> onFailed) {
    Upload(DataType::PRIVATE_CHAT_VOICE, std::move(body), onDone, onFailed);
}

void UploadDataHelper::Upload(DataType type, std::string bytes, OnUploadSuccess onDone, Callback<> onFailed) {
    upload_wire::BeginUploadReq request;
    request.DataTypeToUpload = type;
    Patiently(_mainServer->DataUploadService->BeginUpload(request), "Failed to get presigned url.", onFailed)
        .OnComplete([=, this, bytes = std::move(bytes)](const upload_wire::BeginUploadRes& begun) {
            HttpRequest put;
            put.address = begun.PresignedURL;
            put.method = HttpRequest::Method::Put;
            put.body = bytes;
            // The id is copied out because begun is only lent to this callback, while the answer
            // to the PUT comes later.
            const auto arrived = [=, this, objectId = std::string(begun.ObjectUID)](const HttpAnswer& answer) {
                if (answer.IsSuccess())
                    return Finalize(type, objectId, onDone, onFailed);
                LogUtil::LogError("Failed to do http upload to presigned url.");
                onFailed();
            };
            Http::Send(std::move(put), {this, arrived});
        });
}

void UploadDataHelper::Finalize(DataType type, const std::string& objectId, OnUploadSuccess onDone,
                                Callback<> onFailed) {
    upload_wire::FinalizeUploadReq request;
    request.DataTypeToUpload = type;
    request.ObjectUID = objectId;
    // The final address comes only with this answer, so onDone can't run earlier, even though the
    // bytes have already arrived.
    Patiently(_mainServer->DataUploadService->FinalizeUpload(request), "Failed to finalize upload.", onFailed)
        .OnComplete([onDone](const upload_wire::FinalizeUploadRes& answer) {
            LogUtil::Log("Successfully uploaded data to final url: {0}", std::string(answer.FinalURL));
            onDone(answer.FinalURL);
        });
}

}
