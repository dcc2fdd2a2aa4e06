/** What the phone can run after the bridge, by the names that `phone.html?script=` takes. */
const scripts: Readonly<Record<string, () => Promise<unknown>>> = {
  'smoke-test': () => import('../../src/host/smoke-test.ts'),
  game: () => import('../../src/host/early/main.ts'),
};
/** `phone.html?screen=` opens a development screen, as in a browser. */
const screens = import.meta.env.DEV ? import.meta.glob('../screens/*.ts') : {};

export async function run({ script = 'game', screen }: Readonly<Record<string, string>>): Promise<void> {
  const start = screen ? screens[`../screens/${screen}.ts`] : scripts[script];
  if (!start)
    throw new Error(`There is no script "${screen ?? script}". There are: ${Object.keys({ ...scripts, ...screens }).join(', ')}.`);
  await start();
}
