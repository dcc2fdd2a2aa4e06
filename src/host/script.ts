/** Milliseconds. Who has said nothing for so long will not answer any more. */
const patience = 60_000;
const second = 1000;

/**
 * What must come, or the player would see the splash for ever: it fails when it takes too long. Only the time counts in which
 * they wait for it: a phone that sleeps, or shows another app, holds everything up.
 */
export const answered = <T>(work: Promise<T>, what: string, ms = patience): Promise<T> =>
  new Promise((done, fail) => {
    let waited = 0;
    const watch = setInterval(() => {
      if (globalThis.window?.getAppState?.() !== 'appPaused') waited += second;
      if (waited < ms) return;
      clearInterval(watch);
      fail(new Error(`Nothing was heard for ${ms / 1000} s of ${what}.`));
    }, second);
    work.then(done, fail).finally(() => clearInterval(watch));
  });

/** Runs another script in this page, or in this context of the phone. */
export const runScript = (address: string): Promise<void> => answered(run(address), address);
const run = (address: string) =>
  new Promise<void>((done, fail) => {
    const script = document.createElement('script');
    script.type = 'module';
    script.addEventListener('load', () => done());
    script.addEventListener('error', () => fail(new Error(`Failed to load script ${address}`)));
    script.src = address;
    document.head.appendChild(script);
  });
