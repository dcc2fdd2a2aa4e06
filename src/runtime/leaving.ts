/** Milliseconds. Who is still here then has only opened a mail, or saved a file: browsers announce that in the same way. */
const patience = 5000;

let leftAt = -Infinity;
for (const event of ['beforeunload', 'pagehide']) globalThis.addEventListener?.(event, () => (leftAt = Date.now()));

/**
 * To wait for before the player is told that something has not come. Browsers end the requests of a page that is being left or
 * closed while the player still sees it; there it never ends.
 */
export async function stillHere(): Promise<void> {
  const left = leftAt + patience - Date.now();
  if (left > 0) await new Promise((done) => setTimeout(done, left));
}
