import type { Market } from '../../src/phone.ts';

/** What the phone can run after the bridge, by the names that `phone.html?script=` takes. */
const scripts: Readonly<Record<string, (market: Market) => Promise<unknown>>> = {
  'smoke-test': () => import('../../src/host/smoke-test.ts'),
  async game(market) {
    const { playOnPhone } = await import('../../src/phone.ts');
    await playOnPhone(market, '/server/mirabond/qp_fb_en_client/assets/dynamicConfig.json');
  },
};
/** `phone.html?screen=` opens a development screen, as in a browser. */
const screens = import.meta.env.DEV ? import.meta.glob('../screens/*.ts') : {};

export async function run(query: string): Promise<void> {
  const { script = 'game', screen, market = 'googleplay' } = Object.fromEntries(query.split('&').map((pair) => pair.split('=')));
  const start = screen ? screens[`../screens/${screen}.ts`] : scripts[script];
  if (!start)
    throw new Error(`There is no script "${screen ?? script}". There are: ${Object.keys({ ...scripts, ...screens }).join(', ')}.`);
  await start(market as Market);
}
