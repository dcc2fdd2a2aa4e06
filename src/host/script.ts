/** Runs another script in this page, or in this context of the phone. */
export const runScript = (address: string): Promise<void> =>
  new Promise((done, fail) => {
    const script = document.createElement('script');
    script.type = 'module';
    script.addEventListener('load', () => done());
    script.addEventListener('error', () => fail(new Error(`Failed to load script ${address}`)));
    script.src = address;
    document.head.appendChild(script);
  });
