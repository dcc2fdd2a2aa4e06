/*
 * Opens the store and the ads, then either one development screen or the game on a new canvas. The
 * game's main modules are imported here only in the second case.
 */
import { offerFullScreen } from '../../src/startup/services/full-screen.ts';
import { configAddress } from '../config-address.ts';
import { openAds } from '../device/page-ads.ts';
import { openStore } from '../device/store/page.ts';
import { offerLogins } from './page-login.ts';

openStore('guest');
openAds();

/**
 * The game, or with `/?screen=<name>` one of the development screens in local/screens: each file there is a screen
 * that opens when it is imported.
 */
const screen = new URLSearchParams(location.search).get('screen');
/**
 * Outside development the list is empty, so `?screen=` leads to the game as well.
 */
const screens = import.meta.env.DEV ? import.meta.glob(['../screens/*.ts', '!**/*.test.ts']) : {};
/**
 * Without a screen in the address the key ends in `null.ts`; an unknown name finds nothing either,
 * and the game starts.
 */
const open = screens[`../screens/${screen}.ts`];
if (open) {
  window.hidePreloader!();
  await open();
} else {
  const canvas = document.createElement('canvas');
  document.body.append(canvas);
  offerFullScreen(canvas);
  try {
    const [{ main }, { loadConfig }, { pageLauncher }] = await Promise.all([
      import('../../src/app/main.ts'),
      import('../../src/runtime/server/config.ts'),
      import('../../src/app/login-bridge.ts'),
    ]);
    offerLogins();
    const config = loadConfig(configAddress, { tags: ['JS', 'EN'] });
    await main(canvas, { config, language: 'en', own: [pageLauncher] });
  } catch (error) {
    // The player sees the error, and it is thrown on so that it isn't swallowed here.
    window.showClientErrorPopup!(error);
    throw error;
  }
}
