/** What the phone can run after the bridge, by the names that `phone.html?script=` takes. */
export const scripts: Readonly<Record<string, () => Promise<unknown>>> = {
  'smoke-test': () => import('../../src/host/smoke-test.ts'),
};
