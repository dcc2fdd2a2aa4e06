import { expect, test } from 'vitest';
import { forgetLogin, logIn } from '../../src/net/api.ts';
import type { Credentials } from '../../src/net/device.ts';
import { loginModes, standaloneFacebook } from '../../src/net/login-modes.ts';
import { connect } from '../../src/net/login/connect.ts';
import { IGameSession } from '../../src/net/session.ts';
import { newId } from '../../src/runtime/base/bytes.ts';
import type { Host } from '../../src/runtime/host.ts';
import { Ended } from '../../src/runtime/life.ts';
import { tokenOf } from '../tokens.ts';
import { AllowanceServer } from './allowance.ts';
import { Headless } from './headless.ts';
import { testServer } from './testkit.ts';

const { server, control } = await testServer();

const { FACEBOOK, APPLE_SIGN_IN, GOOGLE_PLAY_GAMES, HUBSIGN } = loginModes;
const as = (loginMode: typeof FACEBOOK, credentials: Credentials) => ({ loginMode, credentials });
const logins = {
  facebook: (userId: string) => as(FACEBOOK, { userId, facebookAccessToken: tokenOf('facebook', userId) }),
  'limited facebook': (userId: string) => as(FACEBOOK, { userId, facebookOpenIdToken: tokenOf('facebook', userId) }),
  apple: (userId: string) => as(APPLE_SIGN_IN, { userId, identityToken: tokenOf('apple', userId), authCode: 'spent' }),
  'apple by code': (userId: string) => as(APPLE_SIGN_IN, { userId, usesAuthCode: true, authCode: tokenOf('apple', userId) }),
  google: (userId: string) => as(GOOGLE_PLAY_GAMES, { userId, authCode: tokenOf('google', userId) }),
  hubsign: (user: string) => as(HUBSIGN, { hubsignAccessToken: tokenOf('hubsign', user) }),
};

const device = () => new Headless(server.address);
const idOf = (session: Host) => Number(session.get(IGameSession).userId);

/** One visit, in which they win some coins. Says who they were. */
async function visit(playing: Promise<Host>): Promise<number> {
  const session = await playing;
  const player = idOf(session);
  await control.set(player, { coins: (await control.status(player)).balance + 5 });
  session.end();
  return player;
}

test.each(Object.entries(logins))('a guest who logs in with %s keeps their game, and finds it on another device', async (_, login) => {
  const [phone, ann] = [device(), login(newId())];
  const guest = await visit(phone.play());
  const session = await phone.play(ann);
  expect(session.get(IGameSession)).toMatchObject({ userId: `${guest}`, isNew: false, isAssociated: true });
  await session.ask(AllowanceServer.state);
  session.end();
  expect([await visit(device().play(ann)), await visit(phone.play())]).toEqual([guest, guest]);
});

test('nobody loses their game to a login, and nobody gets that of another', async () => {
  const [phone, tablet] = [device(), device()];
  const [ann, bo] = [logins.facebook(newId()), logins.facebook(newId())];
  const seen = [
    await visit(tablet.play(ann)),
    await visit(phone.play()),
    await visit(phone.play(ann)), // both have played
    await visit(phone.play()),
    await visit(phone.play(bo)), // the guest is the same player
    await visit(phone.play(logins.apple(newId()))), // and so not the next one
  ];
  expect(seen.map((player) => seen.indexOf(player))).toEqual([0, 1, 0, 1, 1, 5]);
});

test('connecting ties one account of a kind to a game, and takes no game from anybody', async () => {
  const [ann, bo, phone] = [logins.google(newId()), logins.google(newId()), device()];
  const taken = logins.google(newId());
  await visit(device().play(taken));
  const guest = await phone.play();
  const outcomes: string[] = [];
  for (const { credentials } of [taken, ann, ann, bo]) outcomes.push((await connect(guest, 'GOOGLE_PLAY_GAMES', credentials)).outcome);
  expect(outcomes).toEqual(['ALREADY_CONNECTED_TO_DIFFERENT_ACCOUNT', 'CONNECTED', 'CONNECTED', 'USER_REACHED_CONNECT_LIMIT']);
  expect(await visit(device().play(ann))).toBe(idOf(guest));
  guest.end();
});

test("a device's own guest gives way to an account's game only by force", async () => {
  const [phone, ann] = [device(), logins.facebook(newId())];
  const [player, guest] = [await visit(device().play(ann)), await visit(phone.play())];
  const seen: number[] = [];
  for (const isForced of [false, true]) {
    const session = await phone.play(ann);
    await connect(session, 'STANDALONE', {}, isForced);
    session.end();
    seen.push(await visit(phone.play()));
  }
  expect(seen).toEqual([guest, player]);
});

test('a merge that fails is made up for at the next attempt', async () => {
  const phone = device();
  const guest = await visit(phone.play());
  await control.trouble({ path: 'main_server_path/association', status: 502 });
  expect(await visit(phone.play(logins.facebook(newId())))).toBe(guest);
  expect(phone.told).toEqual(['not in', 'in', 'not in', 'in']);
});

test('the accounts of our site go on with Facebook, the old ones with an account', async () => {
  const [gbidToken, ann] = [newId(), newId()];
  const old = await visit(new Headless(server.address, gbidToken).play());
  const { credentials } = logins.hubsign(ann);
  await visit(device().play(as(HUBSIGN, { ...credentials, email: 'ann@glimmerbay.example', gbidToken })));
  await visit(device().play(as(standaloneFacebook(false), { ...credentials, ...logins.facebook(ann).credentials })));
  expect(await visit(device().play(logins.facebook(ann)))).toBe(old);
});

test('Google gives its code once: after that the device lets them in, also when their session is lost, until they log out', async () => {
  const [phone, userId] = [device(), newId()];
  const player = await visit(phone.play(logins.google(userId)));
  const session = await phone.play(as(GOOGLE_PLAY_GAMES, { userId }));
  await control.revoke(player);
  await session.ask(AllowanceServer.state);
  expect(idOf(session)).toBe(player);
  forgetLogin(session);
  session.end();

  const app = await phone.start(as(GOOGLE_PLAY_GAMES, { userId }));
  app.start(logIn);
  await expect.poll(() => phone.told.slice(0, 5)).toEqual(['in', 'in', 'in', 'not in', 'logOut']);
  app.end();
});

test('tokens that the server has forgotten are replaced on the word of the platform', async () => {
  const [phone, ann] = [device(), logins.facebook(newId())];
  const player = await visit(phone.play(ann));
  await control.doubt(player);
  expect([await visit(phone.play(ann)), phone.told]).toEqual([player, ['in', 'in']]);
});

test('a page whose account is refused is loaded anew, since only that brings another token', async () => {
  const browser = device();
  await control.trouble({ path: 'main_server_path/login', code: 17 });
  const session = await browser.play(logins.hubsign(newId()));
  session.end();
  expect(browser.told).toEqual(['not in', 'restart', 'in']);
});

test("the tokens of a page's last user do not let the next one in", async () => {
  const browser = device();
  expect(await visit(browser.play(logins.hubsign(newId())))).not.toBe(await visit(browser.play(logins.hubsign(newId()))));
});

test('a session whose account has become another player elsewhere ends', async () => {
  const [phone, ann] = [device(), logins.facebook(newId())];
  const idle = await device().play(ann);
  await visit(phone.play());
  await visit(phone.play(ann));
  await expect(idle.ask(AllowanceServer.state)).rejects.toBeInstanceOf(Ended);
});

test.each([
  { path: 'login', body: { cmd: 'LOGIN_REGISTER', user_sn_id: 'ann', access_token: 'guessed' }, code: 3 },
  { path: 'association', body: { session_id: '?', user_id: 1, target_account_type: 2, target_id: 'ann', account_type: 1 }, code: 401 },
])('to name a player is not enough for $path', async ({ path, body, code }) => {
  const answer = await fetch(`${server.address}/server/main_server_path/${path}`, { method: 'POST', body: JSON.stringify(body) });
  expect(await answer.json()).toMatchObject({ errorCode: code });
});

test('a login tells what has brought the player at first, and what brings them now', async () => {
  const phone = device();
  await visit(phone.play({ link: 'glimmerbay://?ch=video&cmp=spring&src=' }));
  await visit(phone.play({ link: 'glimmerbay://?ch=mail&link=g%69ft&p1=100%' }));
  const { fields } = (await control.seen('main_server_path/login')).at(-1)!;
  expect(fields).toMatchObject({ ch: 'video', cmp: 'spring', ch_c: 'mail', link: 'gift', isntalationType: 'campaign' });
  expect(Object.keys(fields).filter((name) => /^(src|cmp_c)/.test(name))).toEqual([]);
});

test('in a maintenance that the configuration announces, the game starts anew to learn of its end', async () => {
  const phone = device();
  const app = await phone.start({}, { MAINTENANCE_CLIENT_TYPES: [146] });
  app.start(logIn);
  await expect.poll(() => phone.told.slice(0, 2)).toEqual(['not in', 'restart']);
  app.end();
});
