/** A text, or an operation that gives the present one. */
export type SessionToken = string | (() => string);

export function getSessionToken(sessionToken: SessionToken): string {
  if (typeof sessionToken === 'string') return sessionToken;
  if (typeof sessionToken === 'function') return sessionToken();
  throw new Error("Can't get session token");
}
