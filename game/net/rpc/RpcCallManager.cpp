/*
 * Sends requests to the server and matches the answers with them by call id. A request is encoded
 * and queued at once, leaves in a later Update, and its call stays in scheduledRpcCalls until an
 * answer, a time-out or a lost connection takes it out; a retry waits in resends and then enters
 * anew under another id. Answers are worked off as they come in, while events wait in a queue for
 * Update. Callbacks may send, cancel or pause at almost any point, so a call or item is taken out
 * of its container before its callback runs, and loops go over copies.
 */
#include "game/net/rpc/RpcCallManager.h"

#include "protocol/NetworkUtil.h"

namespace kivo {

namespace {

constexpr double never = std::numeric_limits<double>::infinity();
// The call id's low byte, its high byte and the call type.
constexpr std::size_t answerHeader = 3;

double SendDelay(RpcDebugMode mode) {
    switch (mode) {
    case RpcDebugMode::DELAY_SENDS_BY_100MSEC:
        return 0.1;
    case RpcDebugMode::DELAY_SENDS_BY_1SEC:
        return 1;
    case RpcDebugMode::DELAY_SENDS_BY_4SECS:
        return 4;
    default:
        return 0;
    }
}

// Call id, call type, the request and one extra zero.
Bytes ConstructRpcDataToSend(const wire::Record& request, std::int16_t callId) {
    // Unsigned, so that the shift brings in no sign bits. Id 300 is sent as 0x2C 0x01, and -2 as
    // 0xFE 0xFF.
    const auto id = static_cast<std::uint16_t>(callId);
    const std::uint8_t header[] = {static_cast<std::uint8_t>(id), static_cast<std::uint8_t>(id >> 8),
                                   RpcCallManager::CALL_TYPE_REQUEST};
    const std::uint8_t extra[] = {0};
    wire::CompactWriter body(64);
    body.Append(header);
    body.Write(request);
    body.Append(extra);
    return body.Finish();
}

const wire::Record& Given(const wire::SharedRecord& record) {
    if (!record)
        throw wire::NoRecord("request");
    return *record.Raw();
}

}

std::function<void(const std::string&)> RpcCallManager::CrashReportLine = [](const std::string&) {};

// The earliest expiry is a shared number because each entered call holds it too. It starts at
// infinity, which keeps the time-out check idle while there are no calls.
RpcCallManager::RpcCallManager(double defaultTimeoutSecs)
    : defaultTimeoutSecs(defaultTimeoutSecs)
    , earliestExpiry(std::make_shared<double>(never)) {}

// The callbacks of whatever is still under way hold their calls.
RpcCallManager::~RpcCallManager() {
    for (const auto& [id, call] : scheduledRpcCalls)
        call->Finish();
    for (const Resend& resend : resends)
        resend.call->Finish();
}

void RpcCallManager::CheckThread() const {
    if (std::this_thread::get_id() != createdThreadId)
        throw std::logic_error(
            "[RPC] All calls must be made within the thread that created the manager object (Engine thread?).");
}

RpcCallManager::Call RpcCallManager::MakeCall(int messageId) {
    auto call = std::make_shared<RpcScheduledCall>();
    call->MessageId = messageId;
    call->CallStartTime = internalTime;
    call->TimeoutSeconds = defaultTimeoutSecs;
    return call;
}

RpcCallManager::Call RpcCallManager::RpcCall(int messageId, wire::SharedRecord requestData,
                                             std::function<void(ByteView)> onResponse, std::function<void()> onError) {
    CheckThread();
    const Call call = MakeCall(messageId);
    call->CallId = nextCallId++;
    // Encoded before the record is moved into the call, and before Enter, so a request that is
    // null or can't be encoded throws without leaving an open call behind.
    Bytes body = ConstructRpcDataToSend(Given(requestData), call->CallId);
    call->RequestData = std::move(requestData);
    call->OnResponse = std::move(onResponse);
    call->OnError = std::move(onError);
    Enter(call);
    ScheduleWriteOperation({messageId, std::move(body), call, {}});
    return call;
}

// Imitates a call without the network: a record is its answer, null its failure. It is neither
// queued for writing nor entered among the open calls, so DelayUntil and the time-out have no
// effect on it. Even with a delay of 0 the answer waits for the next Update, which leaves time to
// chain the callbacks.
std::shared_ptr<RpcCallInternals> RpcCallManager::Mock(wire::SharedRecord response, double delay) {
    CheckThread();
    const auto mock = std::make_shared<RpcCallInternals>();
    mock->CallManager = this;
    mock->RpcCall = MakeCall(0);
    const auto answer = [mock, response] {
        if (mock->RpcCall->IsCancelled())
            return;
        if (response)
            mock->TriggerOnComplete(*response.Raw());
        else
            mock->TriggerOnFailed();
        mock->RpcCall->Finish();
    };
    mockAnswers.push_back({internalTime + delay, answer});
    return mock;
}

void RpcCallManager::OneWay(int messageId, wire::SharedRecord data) {
    CheckThread();
    // The record goes along beside its bytes because the log prints it when the message leaves.
    ScheduleWriteOperation({messageId, NetworkUtil::SerializeThrift(Given(data)), nullptr, data});
}

void RpcCallManager::Enter(const Call& call) {
    if (!scheduledRpcCalls.emplace(call->CallId, call).second)
        throw std::logic_error("Call id " + std::to_string(call->CallId) + " is still in use");
    // Tells which call entered first, whatever its id. A repeated call gets a new number and so
    // goes behind those already open.
    call->order = ++lastOrder;
    call->earliestExpiry = earliestExpiry;
    *earliestExpiry = std::min(*earliestExpiry, call->CallStartTime + call->TimeoutSeconds);
}

// False when the call has already been taken out, for instance by a callback that ran before. The
// pointer is compared too, since the id alone could belong to another call.
bool RpcCallManager::Remove(const Call& call) {
    const auto found = scheduledRpcCalls.find(call->CallId);
    if (found == scheduledRpcCalls.end() || found->second != call)
        return false;
    scheduledRpcCalls.erase(found);
    return true;
}

// Returns a copy in order of entry, so that the caller may run callbacks which add or remove calls
// while it goes through them.
std::vector<RpcCallManager::Call>
RpcCallManager::Outstanding(const std::function<bool(const RpcScheduledCall&)>& wanted) const {
    std::vector<Call> calls;
    for (const auto& [id, call] : scheduledRpcCalls)
        if (wanted(*call))
            calls.push_back(call);
    std::sort(calls.begin(), calls.end(), [](const Call& a, const Call& b) { return a->order < b->order; });
    return calls;
}

void RpcCallManager::ScheduleWriteOperation(ScheduledWriteOperation operation) {
    if (const double delay = SendDelay(DebugMode))
        delayedWriteOperations.push_back({delay, std::move(operation)});
    else
        scheduledWriteOperations.push_back(std::move(operation));
}

void RpcCallManager::RegisterMessageName(int messageId, std::string name) {
    messageNames[messageId] = std::move(name);
}

void RpcCallManager::RegisterHandler(int messageId, RpcCallEventHandler handler) {
    // A second handler is an error, whereas a name or deserializer registered again replaces the
    // former.
    if (!eventHandlers.emplace(messageId, std::move(handler)).second)
        throw std::logic_error("Message " + std::to_string(messageId) + " has a handler already");
}

void RpcCallManager::RegisterRpcMessageId(int messageId) {
    rpcMessageIds.insert(messageId);
}

void RpcCallManager::RegisterMessageDeserializer(int messageId, RpcMessageDeserializeHandler handler) {
    messageDeserializers[messageId] = std::move(handler);
}

const std::string& RpcCallManager::GetMessageName(int messageId) const {
    static const std::string unknown = "?";
    const auto found = messageNames.find(messageId);
    return found == messageNames.end() ? unknown : found->second;
}

// Events still arrive and queue up meanwhile; those with the given ids are delivered all the same.
void RpcCallManager::PauseEventCallbacks(std::vector<int> ids) {
    pauseEventCallbacks = true;
    pauseIgnoreEventIds = std::move(ids);
}

void RpcCallManager::ResumeEventCallbacks() {
    pauseEventCallbacks = false;
}

// The order matters. Resends enter before the time-outs are checked, so a retry that comes due too
// late fails in the same frame. Events come before the writes, so what their handlers send can
// leave in this frame. The slow debug modes put off events and writes, but not time-outs.
void RpcCallManager::Update(double deltaTime) {
    internalTime += deltaTime;
    AnswerMocks();
    SendAgain();
    FailTimedOutCalls();
    ReleaseDelayedWrites(deltaTime);
    if (IsBetweenIntervals(deltaTime))
        return;
    DeliverEvents();
    WriteQueue();
}

// Takes out what is due, in its order; more may be added while that is worked off.
template <class Item> static std::vector<Item> TakeDue(std::vector<Item>& items, double now) {
    std::vector<Item> due;
    std::erase_if(items, [&](Item& item) {
        if (item.due > now)
            return false;
        due.push_back(std::move(item));
        return true;
    });
    return due;
}

void RpcCallManager::AnswerMocks() {
    for (const MockAnswer& mock : TakeDue(mockAnswers, internalTime))
        Guard("mock answer", mock.action);
}

void RpcCallManager::SendAgain() {
    // A call waiting here is not among the open ones and can't time out until it enters again.
    // With a time-out of 20 seconds, an error after 18 and a retry delay of 5, it enters at 23 and
    // FailTimedOutCalls ends it at once.
    for (const auto& [due, call] : TakeDue(resends, internalTime)) {
        if (call->IsCancelled()) {
            call->Finish();
            continue;
        }
        const bool isUnderWay = Guard("repeated call", [&, call = call] {
            // A new id, so that an answer to the earlier sending isn't taken for this one's.
            call->CallId = nextCallId++;
            Bytes body = ConstructRpcDataToSend(*call->RequestData.Raw(), call->CallId);
            Enter(call);
            ScheduleWriteOperation({call->MessageId, std::move(body), call, {}});
        });
        // Encoding or entering has failed, so no answer will come and the caller must hear it now.
        if (!isUnderWay)
            call->TriggerError();
    }
}

void RpcCallManager::FailTimedOutCalls() {
    // Spares going through all calls on the frames in which none can have expired.
    if (internalTime <= *earliestExpiry)
        return;
    const auto isExpired = [this](const RpcScheduledCall& call) {
        return call.state != State::OVERDUE && internalTime - call.CallStartTime > call.TimeoutSeconds;
    };
    for (const Call& call : Outstanding(isExpired)) {
        // The callback of a call before it in this list may have ended this one.
        if (!Remove(call))
            continue;
        if (call->IsCancelled())
            call->Finish();
        else if (call->TakesLateAnswer && call->state == State::SENT) {
            // Back under the same id, where ProcessAnswer will find it. OVERDUE keeps it from
            // timing out twice. One that hasn't been sent can't be answered and fails for good
            // instead.
            scheduledRpcCalls.emplace(call->CallId, call);
            call->state = State::OVERDUE;
            // A copy, because a function that is destroyed while it runs would lose what it has
            // captured.
            const auto tell = call->OnError; // which may end the call
            tell();
        } else
            call->TriggerError();
    }
    *earliestExpiry = never;
    // Counted anew over what is left, including calls the callbacks have just made. Overdue ones
    // have no expiry any more.
    for (const auto& [id, call] : scheduledRpcCalls)
        if (call->state != State::OVERDUE)
            *earliestExpiry = std::min(*earliestExpiry, call->CallStartTime + call->TimeoutSeconds);
}

void RpcCallManager::ReleaseDelayedWrites(double deltaTime) {
    for (auto& delayed : delayedWriteOperations) {
        // With 0.1 seconds to wait and frames of 0.04, the third Update brings the rest to -0.02
        // and lets the message go.
        delayed.DelayTimeLeft -= deltaTime;
        if (delayed.DelayTimeLeft <= 0)
            scheduledWriteOperations.push_back(std::move(delayed.WriteOp));
    }
    std::erase_if(delayedWriteOperations, [](const auto& delayed) { return delayed.DelayTimeLeft <= 0; });
}

// The slow debug modes handle events and writes in bursts.
bool RpcCallManager::IsBetweenIntervals(double deltaTime) {
    debugModeTimeAcc += deltaTime;
    const double interval = DebugMode == RpcDebugMode::PROCESS_EVERY_1SEC ? 1
        : DebugMode == RpcDebugMode::PROCESS_EVERY_4SECS                  ? 4
                                                                          : 0;
    // With an interval of 1 and frames of 0.4 seconds, 0.4 and 0.8 are held and 1.2 goes through;
    // the count then restarts at 0, without the surplus. An interval of 0 holds nothing.
    if (interval && debugModeTimeAcc <= interval)
        return true;
    debugModeTimeAcc = 0;
    return false;
}

void RpcCallManager::DeliverEvents() {
    // A handler may pause the delivery.
    while (!pauseEventCallbacks && !scheduledEventCallbacks.empty()) {
        // Taken out before it is delivered, since a handler may lead to SetWriter, which clears
        // the queue.
        const auto event = std::move(scheduledEventCallbacks.front());
        scheduledEventCallbacks.pop_front();
        Deliver(event);
    }
    if (!pauseEventCallbacks || pauseIgnoreEventIds.empty() || scheduledEventCallbacks.empty())
        return;

    // While paused, the allowed events overtake the others, which keep their order. The queue is
    // put in place before any handler runs, and if one resumes delivery, the rest follow with the
    // next Update.
    const auto isAllowed = [this](const ScheduledEventCallbacks& event) {
        return std::find(pauseIgnoreEventIds.begin(), pauseIgnoreEventIds.end(), event.MessageId) !=
            pauseIgnoreEventIds.end();
    };
    std::vector<ScheduledEventCallbacks> allowed;
    std::deque<ScheduledEventCallbacks> waiting;
    for (auto& event : scheduledEventCallbacks)
        if (isAllowed(event))
            allowed.push_back(std::move(event));
        else
            waiting.push_back(std::move(event));
    scheduledEventCallbacks.swap(waiting);
    for (const auto& event : allowed)
        Deliver(event);
}

void RpcCallManager::Deliver(const ScheduledEventCallbacks& event) {
    const std::string& name = GetMessageName(event.MessageId);
    if (LogMode == RpcLogMode::LOG_RPC_AND_EVENTS)
        Log::Info("EVENT " + name + " " + Decode(event.MessageId, event.Data));
    try {
        eventHandlers.at(event.MessageId)(event.MessageId, event.Data);
    } catch (const std::exception& problem) {
        Log::Exception(problem,
                       "Exception occured when handling event callback of " + name + " (id " +
                           std::to_string(event.MessageId) + ") event");
    }
}

// For the log only: what can't be decoded here is reported where it is used.
std::string RpcCallManager::Decode(int messageId, ByteView data) const {
    const auto found = messageDeserializers.find(messageId);
    if (found == messageDeserializers.end())
        return "?";
    try {
        return found->second(data).Raw()->ToString();
    } catch (const std::exception& problem) {
        return std::string("(") + problem.what() + ")";
    }
}

void RpcCallManager::WriteQueue() {
    // What callbacks send meanwhile leaves with the next frame, behind what is held back.
    tmpWriteOps.swap(scheduledWriteOperations);
    std::size_t held = 0;
    for (auto& operation : tmpWriteOps) {
        const Call& call = operation.RpcCall;
        // A call that timed out or was cancelled while queued is dropped here without being sent.
        // One-way messages have no call to ask.
        if (call && (call->IsDone() || call->IsCancelled()))
            continue;
        if (call && IsHeldBack(*call)) {
            // Held requests move up to the front in their order: of A held, B sent and C held, C
            // takes B's place and held becomes 2. One already in its place is skipped, as moving
            // it onto itself could empty it.
            if (&tmpWriteOps[held] != &operation)
                tmpWriteOps[held] = std::move(operation);
            ++held;
        } else
            Write(operation);
    }
    tmpWriteOps.resize(held);
    // The held ones are now in front, the new ones are put behind them, and the swap makes this
    // the next frame's queue.
    std::move(scheduledWriteOperations.begin(), scheduledWriteOperations.end(), std::back_inserter(tmpWriteOps));
    scheduledWriteOperations.clear();
    tmpWriteOps.swap(scheduledWriteOperations);
}

bool RpcCallManager::IsHeldBack(const RpcScheduledCall& call) const {
    if (!call.DelayUntilTrue)
        return false;
    // A predicate that throws holds the request back; it is asked again next frame, until the call
    // times out.
    bool mayLeave = false;
    Guard("DelayUntil of " + GetMessageName(call.MessageId), [&] { mayLeave = call.DelayUntilTrue(); });
    return !mayLeave;
}

void RpcCallManager::Write(ScheduledWriteOperation& operation) {
    const Call& call = operation.RpcCall;
    const std::string& name = GetMessageName(operation.MessageId);
    // Checked only now because the target is chained after the call has been made.
    if (call && call->Target == RpcTarget::MISSING)
        Log::Warning("Either the SetTarget() or NotSettingTargetOnPurpose() call should be made for RPC calls. " +
                     name);
    if (LogMode != RpcLogMode::OFF)
        Log::Info((call ? "CALL " : "ONEWAY ") + name + " - " +
                  (call ? call->RequestData : operation.Payload).Raw()->ToString());
    CrashReportLine((call ? "[RPC][CALL] " : "[RPC][ONEWAYY] ") + name);

    if (writer && writer->CanWrite()) {
        if (call) {
            // Set before the write, so that whatever runs inside it sees the call as sent. A write
            // that throws puts it back to QUEUED, so it isn't taken for one whose answer is due.
            call->state = State::SENT;
            call->isInDoubt = false;
        }
        try {
            writer->Write(operation.MessageId, operation.Data);
            return;
        } catch (const std::exception& problem) {
            Log::Exception(problem, "Exception occured");
            if (call && call->state == State::SENT)
                call->state = State::QUEUED;
        }
    }
    // Reached without a usable writer or after a failed write. A one-way message is simply
    // dropped.
    if (call)
        Fail(call);
}

// Setting the same writer again fails no calls, but clears the waiting events like any other. With
// another writer, or null, the answers still due can't come any more and their calls fail.
// Requests still queued stay and try the new writer.
void RpcCallManager::SetWriter(IServiceWriter* newWriter) {
    const bool isOther = writer != newWriter;
    writer = newWriter;
    if (isOther)
        for (const Call& call : Outstanding(&RpcScheduledCall::IsAwaited))
            Fail(call);
    scheduledEventCallbacks.clear();
}

// An event's bytes are copied, since the view needn't outlast this call. An answer is handled at
// once, even while events are paused. A message with an unregistered id is ignored.
void RpcCallManager::ProcessMessage(int messageId, ByteView data) {
    if (eventHandlers.contains(messageId))
        scheduledEventCallbacks.push_back({messageId, Bytes(data.begin(), data.end())});
    else if (rpcMessageIds.contains(messageId))
        ProcessAnswer(messageId, data);
}

void RpcCallManager::ProcessAnswer(int messageId, ByteView data) {
    if (data.size() < answerHeader)
        throw wire::ProtocolError("An answer is too short");
    // The reverse of what the request was given: 0x2C 0x01 is 300, and 0xFE 0xFF becomes -2 again
    // through the 16-bit cast.
    const auto callId = static_cast<std::int16_t>(data[0] | data[1] << 8);
    const int callType = data[2];
    const std::string& name = GetMessageName(messageId);

    const auto found = scheduledRpcCalls.find(callId);
    // Usual for an answer that comes after its call has timed out or been sent again under a new
    // id.
    if (found == scheduledRpcCalls.end()) {
        Log::Warning("Unknown callId: " + std::to_string(callId) + " - callType: " + std::to_string(callType) +
                     " - RPC TIMEOUT?");
        return;
    }
    const Call call = found->second;
    if (call->MessageId != messageId) {
        // Its body would be read as another record than it is.
        Log::Warning("Answer of " + name + " to call " + std::to_string(callId) + ", which is " +
                     GetMessageName(call->MessageId));
        return;
    }
    // Out of the map before any callback runs, so that nothing done there can end the call a
    // second time. The copy taken above keeps it alive.
    scheduledRpcCalls.erase(found);
    if (call->IsCancelled())
        return call->Finish();

    const bool isLogged = LogMode == RpcLogMode::LOG_RPC_AND_EVENTS;
    const ByteView body = data.subspan(answerHeader);
    if (callType == CALL_TYPE_RESPONSE_SUCCESS) {
        if (isLogged)
            Log::Info("RESP " + name + " " + Decode(messageId, body));
        CrashReportLine("[RPC][CALL_RESP] " + name);
        call->TriggerResponse(body);
        return;
    }
    // An unknown type fails the call too: a screen may be waiting for it.
    if (callType != CALL_TYPE_RESPONSE_ERROR)
        Log::Error("Invalid callType: " + std::to_string(callType));
    if (isLogged)
        Log::Info("RESP " + name + " ERROR");
    CrashReportLine("[RPC][CALL_RESP] " + name + " ERROR");
    HandleRpcErrorWithRetryMechanism(call);
}

// It couldn't leave, or its answer can't come any more.
void RpcCallManager::Fail(const Call& call) {
    if (!Remove(call))
        return;
    // Must come before the state changes below: it marks a call that was sent and may have been
    // carried out although no answer came.
    if (call->IsAwaited())
        call->isInDoubt = true;
    if (call->IsCancelled() || call->state == State::OVERDUE) // which has failed already
        return call->Finish();
    // An error answer or a time-out doesn't come this way, so those still fail such a call. The
    // delay of 0 means the next Update, not now.
    if (call->Retry == RpcRetry::UPON_LOSS)
        SendLater(call, 0);
    else
        HandleRpcErrorWithRetryMechanism(call);
}

void RpcCallManager::SendLater(const Call& call, double delay) {
    call->state = State::QUEUED;
    resends.push_back({internalTime + delay, call});
}

void RpcCallManager::HandleRpcErrorWithRetryMechanism(const Call& call) {
    // An overdue call has already reported its failure, so it isn't sent again.
    if (call->Retry == RpcRetry::UPON_FAILURE && call->state != State::OVERDUE)
        SendLater(call, call->RetryUponFailureDelaySecs);
    else
        call->TriggerError();
}

}
