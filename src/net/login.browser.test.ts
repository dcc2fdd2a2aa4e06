import type { Worker } from 'playwright-core';
import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';

const hall = '//games//*[@text]';

test('a guest who connects their phone to Facebook goes on with their own game', async ({ open, server: { control } }) => {
  const player = await open('phone.html?market=googleplay&login=guest');
  await player.see(hall);
  const guest = await player.me();
  for (const place of player.page.workers() as Worker[]) await place.evaluate('void globalThis.connectToSN?.()').catch(() => {});

  const logins = async () => (await control.seen('main_server_path/')).map(({ fields }) => fields['cmd']).filter(Boolean);
  await player.until('for the login with Facebook', async () => (await logins()).length === 6);
  await player.see(hall);
  expect([await logins(), await control.player()]).toEqual([
    ['SA_LOGIN', 'SA_REGISTER', 'SA_LOGIN', 'LOGIN_REGISTER', 'ASSOCIATION', 'LOGIN_REGISTER'],
    guest,
  ]);
});
