import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';

/** The first has no window and no pages of its own, and so takes a third less time. */
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath(): string | undefined {
  const places = names.flatMap((name) => (process.env['PATH'] ?? '').split(delimiter).map((folder) => join(folder, name)));
  return places.find((place) => {
    try {
      accessSync(place, constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}

/** The browser that tests and pictures use: named in CHROMIUM, on the PATH, or installed from Debian's packages. */
export function findChromium(): string {
  const found = process.env['CHROMIUM'] ?? onPath();
  if (found) return found;
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing Chromium …');
    const options = { stdio: ['ignore', 'ignore', 'inherit'] as const, env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
    spawnSync('apt-get', ['update'], { ...options, stdio: [...options.stdio] });
    spawnSync('apt-get', ['install', '-y', '--no-install-recommends', 'chromium-headless-shell'], {
      ...options,
      stdio: [...options.stdio],
    });
  }
  const installed = onPath();
  if (installed) return installed;
  throw new Error('The browser tests need Chromium. Install it (on Debian: apt-get install chromium), or name it in CHROMIUM.');
}

/** Chromium without a window, with WebGL drawn by the processor, so that it runs on machines without a graphics card. */
export const launch = (): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--disable-background-networking',
      '--autoplay-policy=no-user-gesture-required',
    ],
  });
