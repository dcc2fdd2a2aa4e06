/**
 * The game, or with `/?screen=<name>` one of the development screens in local/screens: each file there is a screen
 * that opens when it is imported.
 */
const screen = new URLSearchParams(location.search).get('screen');
const screens = import.meta.env.DEV ? import.meta.glob('../screens/*.ts') : {};
const open = screens[`../screens/${screen}.ts`];
if (open) await open();
else {
  const canvas = document.createElement('canvas');
  document.body.append(canvas);
  const { main } = await import('../../src/main.ts');
  await main(canvas, '/server/mirabond/qp_fb_en_client/assets/dynamicConfig.json');
}
