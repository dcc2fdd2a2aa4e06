import { configAddress } from '../config-address.ts';
import { openStore } from '../device/store/page.ts';

openStore('guest');

/**
 * The game, or with `/?screen=<name>` one of the development screens in local/screens: each file there is a screen
 * that opens when it is imported.
 */
const screen = new URLSearchParams(location.search).get('screen');
const screens = import.meta.env.DEV ? import.meta.glob('../screens/*.ts') : {};
const open = screens[`../screens/${screen}.ts`];
if (open) {
  window.hidePreloader!();
  await open();
} else {
  const canvas = document.createElement('canvas');
  document.body.append(canvas);
  try {
    const [{ main }, { loadConfig }] = await Promise.all([import('../../src/app/main.ts'), import('../../src/runtime/server/config.ts')]);
    const config = loadConfig(configAddress, { tags: ['JS', 'EN'] });
    await main(canvas, { config, language: 'en' });
  } catch (error) {
    window.showClientErrorPopup!(error);
    throw error;
  }
}
