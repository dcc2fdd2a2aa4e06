/*
 * Plays logins in a browser against a controllable server: a guest connecting an account, a guest
 * choosing between two games, and a restricted player changing the login. The tests act through
 * the visible buttons, then compare what the player sees with what the server knows.
 */
import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import type { Player } from '../../tools/player.ts';

const hall = '//games//*[@text]';

/**
 * Waits for the hall first, since the menu is opened from there. `login` is the start of a
 * button's name: "apple" taps `appleBtn`.
 */
async function connect(player: Player, login: string): Promise<void> {
  await player.see(hall);
  await player.tap('//menuBtn');
  await player.tap('//itemBtn[.//captionTxt[@text = "ACCOUNT"]]');
  await player.tap(`//${login}Btn`);
}

test.for([
  { market: 'googleplay', login: 'facebook' },
  { market: 'googleplay', login: 'google' },
  { market: 'appstore', login: 'apple' },
])('a guest who connects their phone to $login goes on with their own game', async ({ market, login }, { open, server: { control } }) => {
  const player = await open(`phone.html?market=${market}&login=guest`);
  const guest = await player.me();
  await connect(player, login);

  const logins = async () => (await control.seen('main_server_path/')).map(({ fields }) => fields['cmd']).filter(Boolean);
  // The guest's own start accounts for three commands, so the fourth shows that the connected
  // login has begun. Waiting for it keeps the next check from being met by the guest's hall.
  await player.until('for the next login', async () => (await logins()).length === 4);
  await player.see(hall);
  expect([await logins(), await control.player()]).toEqual([['SA_LOGIN', 'SA_REGISTER', 'SA_LOGIN', 'LOGIN_REGISTER'], guest]);
});

test('a guest on the web whose account has a game already is asked, and may go on with that', async ({
  open,
  openAnother,
  page,
  server: { control },
}) => {
  const elsewhere = await openAnother('web.html?edition=site&user=ann@glimmerbay.example');
  const ann = await elsewhere.me();
  // A recognisable balance, by which the question below is seen to offer the other game.
  await control.set(ann, { coins: 777 });
  await elsewhere.page.close();

  const player = await open();
  await connect(player, 'email');
  await page.getByText('Log in').click();
  expect(await player.read('//otherCoinsTxt')).toBe('777');
  await player.tap('//otherBtn');
  await page.waitForURL(/edition=site/);
  await player.see('//*[@text = "WELCOME BACK"]');
  expect(await control.player()).toBe(ann);
});

test('a restricted player finds the support, and another way in', async ({ open, server: { control } }) => {
  // Set before the page opens, so that the very first login meets it.
  await control.trouble({ path: 'main_server_path/login', code: 1, times: 2 });
  const player = await open('phone.html?market=googleplay&login=guest');
  await player.see('//supportBtn');
  await player.tap('//okBtn');
  await player.tap('//facebookBtn');
  await player.see(hall);
});
