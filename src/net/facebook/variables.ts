/** What the scripts before the game have found out. What they know of the login counts first. */
export function getVar(name: string): unknown {
  const tables: readonly (object | undefined)[] = [globalThis.flash_vars, globalThis.app_vars];
  const table = tables.find((one) => one && Object.hasOwn(one, name));
  return (table as Readonly<Record<string, unknown>> | undefined)?.[name] ?? null;
}

export const getIsMobile = (): boolean => String(getVar('is_mobile')) === 'true';

/** Tells those who watch over the game, if anybody does. */
export const sendMessage = (message: string, tags?: Readonly<Record<string, string>>): void =>
  globalThis.SentryProxy?.captureMessage(message, tags);
