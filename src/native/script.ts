import { answered } from '../runtime/too-long.ts';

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
