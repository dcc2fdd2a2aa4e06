/** The base of all that the portal's operations fail with. */
export class SupportPortalError extends Error {
  constructor(
    message: string,
    readonly innerError?: unknown,
  ) {
    super(message);
    this.name = new.target.name;
  }
}

export class InitializeSupportPortalError extends SupportPortalError {
  constructor(innerError: unknown) {
    super('Failed to initialize Support Portal.', innerError);
  }
}
export class OpenFrameSupportPortalError extends SupportPortalError {
  constructor(innerError: unknown) {
    super('Failed to open Support Portal.', innerError);
  }
}
export class CloseFrameSupportPortalError extends SupportPortalError {
  constructor(innerError: unknown) {
    super('Failed to close Support Portal.', innerError);
  }
}
/** The page in the frame has failed. */
export class ClientAppSupportPortalError extends SupportPortalError {}
