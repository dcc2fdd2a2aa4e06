import { configAddress } from '../config-address.ts';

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
  canvas.style.visibility = 'hidden'; // the page has a picture of its own until the game has one
  canvas.addEventListener('game.client.started', () => (canvas.style.visibility = ''), { once: true });
  document.body.append(canvas);
  try {
    const [{ main }, { loadConfig }] = await Promise.all([import('../../src/main.ts'), import('../../src/runtime/server/config.ts')]);
    const config = loadConfig(configAddress, { tags: ['JS', 'EN'] });
    await main(canvas, { config, language: 'en' });
  } catch (error) {
    canvas.remove();
    document.getElementById('sorry')!.hidden = false;
    throw error;
  }
}
