import { tooLong } from '../runtime/too-long.ts';

/** Milliseconds. Who has said nothing for so long will not answer any more. */
const patience = 60_000;

/** What must come, or the player would see the splash for ever: it fails when it takes too long. */
export const answered = <T>(work: Promise<T>, what: string, ms = patience): Promise<T> =>
  new Promise((done, fail) => {
    const late = tooLong(ms).add(() => fail(new Error(`Nothing was heard for ${ms / 1000} s of ${what}.`)));
    work.then(done, fail).finally(() => late.dispose());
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
