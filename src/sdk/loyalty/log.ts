/** The SDK's own log. It is silent until the page around it sets `Vantrel.enabledLog`. */
export const debugLog = { isOn: false, sessionId: undefined as string | undefined };

/** One line. Texts never show the session, whoever has written it into them. */
export function oneLog(...values: readonly unknown[]): void {
  if (!debugLog.isOn) return;
  try {
    console.log(...values.map((value) => (typeof value === 'string' ? withoutSession(value, debugLog.sessionId) : value)));
  } catch {}
}

const mask = '***';
/** The text as logs and reports may have it: whoever knows a session's id can play as its owner. */
export const withoutSession = (text: string, sessionId: string | undefined): string =>
  sessionId ? text.replaceAll(sessionId, mask).replaceAll(encodeURIComponent(sessionId), mask) : text;
