/** The base of all that the SDK itself fails with. Their texts read "Error: …": pages tell them apart by their classes. */
export class VipChatError extends Error {
  constructor(
    message: string,
    readonly innerError?: unknown,
  ) {
    super(message);
  }
}

/** The service has answered, and not with success. */
export class ServiceVipChatError extends VipChatError {
  constructor(
    readonly statusCode: number,
    readonly response: unknown,
  ) {
    super(`The response is not successful, status: ${statusCode}.`);
  }
}
/** The chat behind the service has failed. */
export class ChatServiceVipChatError extends ServiceVipChatError {}

export class InitializeVipChatError extends VipChatError {
  constructor(innerError: unknown) {
    super('Failed to initialize VipChat.', innerError);
  }
}
export class UpdateUnreadMessagesVipChatError extends VipChatError {
  constructor(innerError: unknown) {
    super('Failed to update unread messages.', innerError);
  }
}
export class OpenFrameVipChatError extends VipChatError {
  constructor(innerError: unknown) {
    super('Failed to open vip chat.', innerError);
  }
}
export class CloseFrameVipChatError extends VipChatError {
  constructor(innerError: unknown) {
    super('Failed to close vip chat.', innerError);
  }
}
/** The chat in the frame has failed, or the frame itself. */
export class ClientAppVipChatError extends VipChatError {}
