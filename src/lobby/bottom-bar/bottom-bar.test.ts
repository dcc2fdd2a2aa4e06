import { expect, test, vi } from 'vitest';
import { Game } from '../../engine/game/game.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import { areFeaturesStarting, IFeatureProvider } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { answer } from '../../runtime/bus.ts';
import { clock } from '../../runtime/clock.ts';
import { perSession } from '../../runtime/host.ts';
import { provide } from '../../runtime/inject.ts';
import { Observable } from '../../runtime/observable.ts';
import { Refused } from '../../runtime/server.ts';
import { bonusTypes } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { Payments } from '../../store/api.ts';
import { BonusChanged, TimeBonusServer } from '../../store/time-bonuses/server.ts';
import { timeBonusStandIn } from '../../store/time-bonuses/stand-in.ts';
import { unlockFeatures } from '../../store/unlock/api.ts';
import { userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { type FeatureIcon, featureIcons } from '../ui-configuration/feature-icons.ts';
import { uiConfigurationStandIn } from '../ui-configuration/stand-in.ts';
import { type BarIconState, bonusBoosters, BonusPanel, bottomPlaceholder, DiceBonus, LottoBonus, MegaBonus, showBarIcon } from './api.ts';
import { barIcon, barIcons } from './bar-icon.ts';
import { bottomBar } from './bottom-bar.ts';

/** Of the features whose icons are shown here. */
const iconFlags = Object.fromEntries(
  ['Quest', 'dashes', 'glimHeroes', 'prizeCraze', 'spinnersLeague', 'xHunt', 'xTreat'].map((flag) => [flag, true]),
);

async function play(first: keyof typeof bonusTypes = 'SPECIAL_BONUS', isRestore = true) {
  const server = new GameServer(timeBonusStandIn, uiConfigurationStandIn);
  server.change((player) => switchFor(player, iconFlags));
  const bonus = { bonusTypeId: bonusTypes[first] as number, readyAt: 0, isRestore };
  server.answer('assets', () => ({}));
  server.answer('info', () => ({ currentBonus: bonus }));
  const game = await startGame([], server);
  await bottomBar(game.session, game.screen);
  return { ...game, server, bonus, look: async () => (await game.see('bonus')).state };
}

test.each([
  ['MEGA_BONUS', 'MEGA_BONUS', ['mega', 'offers']],
  ['GOLDEN_SPIN', 'MEGA_BONUS', ['golden']],
  ['LOTTO_BONUS', 'LOTTO_BONUS', ['lotto']],
  ['PIPVAULT', 'DICE_BONUS', ['dice', 'offers', 'messages']],
] as const)('%s is played by its feature, and then the timer runs', async (type, ready, expected) => {
  const { session, bonus, look, tap } = await play(type);
  const log: string[] = [];
  const plays = (name: string) => () => (
    log.push(name),
    Object.assign(bonus, { bonusTypeId: bonusTypes.SPECIAL_BONUS, readyAt: 60_000 }),
    true
  );
  answer(MegaBonus, { playRegular: plays('mega'), playGoldenSpin: plays('golden') })(session);
  answer(LottoBonus, { playFree: plays('lotto') })(session);
  answer(DiceBonus, { play: plays('dice') })(session);
  answer(BonusPanel, { triggerOffers: () => void log.push('offers'), triggerMessages: () => void log.push('messages') })(session);
  const before = await look();
  await tap('collectBtn');
  await expect.poll(async () => [before, await look(), log]).toEqual([ready, 'TIMER', expected]);
});

test('a lotto draw that is paid for is played and not for sale again, whatever the server calls it', async () => {
  const { session, tap } = await play('LOTTO_BONUS_DELUXE', false);
  const asked: unknown[] = [];
  answer(LottoBonus, { playDeluxe: (_, how) => (asked.push(how), true) })(session);
  await tap('collectBtn');
  await expect.poll(() => asked).toEqual([{ isRestore: true, openSource: 'LOBBY_BONUS' }]);
});

test.each([
  { isOn: true, paid: [] },
  { isOn: false, paid: ['process'] },
])('a draw that no feature shows is paid only where the lotto is switched off: on $isOn', async ({ isOn, paid }) => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const { session, server, tap } = await play('LOTTO_BONUS');
  session.scope.add(provide(IFeatureProvider, () => ({ isFeatureIdEnabled: () => isOn, isSegmentIdEnabled: () => isOn })));
  await tap('collectBtn');
  await tap('okBtn');
  expect(server.calls.filter((path) => path === 'process')).toEqual(paid);
});

test('while a roll is the next bonus, the player sees how long it is boosted, or that it is not', async () => {
  const { session, see, bonus } = await play('PIPVAULT');
  const isShown = async () => (await see('pipvaultInfo')).visible && (await see('pipvaultTxt')).text;
  expect(await isShown()).toBe(false);
  bonus.readyAt = 60_000;
  session.publish(Payments.purchased, undefined as never);
  await expect.poll(isShown).toBe('×1');
  session.get(bonusBoosters).value = { pipvaultUntil: clock.now() + 7_200_000 };
  await expect.poll(isShown).toMatch(/2/);
});

test('a booster explains itself the first time that it is there', async () => {
  const { session, see } = await play();
  session.get(bonusBoosters).value = { bonanzaUntil: clock.now() + 7_200_000 };
  await expect.poll(async () => (await see('tooltipText')).text).toBe('bar_bonanza_tip');
});

test('offers follow a bonus that was played, also when the next one cannot be read', async () => {
  const { session, server, tap } = await play('PIPVAULT');
  let offers = 0;
  answer(DiceBonus, { play: () => (server.answer('info', () => refuse(404, 'Gone.')), true) })(session);
  answer(BonusPanel, { triggerOffers: () => void offers++ })(session);
  await tap('collectBtn');
  await expect.poll(() => offers).toBe(1);
});

test('a refused collect does not leave a stale bonus on the button, and a purchase may bring a new one', async () => {
  const { session, bonus, look, tap } = await play();
  bonus.readyAt = 60_000; // collected on another device; this server holds no bonuses, so it refuses
  await tap('collectBtn');
  await expect.poll(look).toBe('TIMER');
  Object.assign(bonus, { bonusTypeId: bonusTypes.MEGA_BONUS, readyAt: 0 });
  session.publish(Payments.purchased, undefined as never);
  await expect.poll(look).toBe('MEGA_BONUS');
});

test('a bonus that is collected on one device is no longer offered on the other', async () => {
  const server = new GameServer(timeBonusStandIn, uiConfigurationStandIn, userBonusStandIn);
  server.answer('assets', () => ({}));
  const devices = [await startGame([], server), await startGame([], server)] as const;
  for (const { session, screen } of devices) await bottomBar(session, screen);
  const looks = () => Promise.all(devices.map(async ({ see }) => (await see('bonus')).state));
  const before = await looks();
  await devices[0].tap('collectBtn');
  await expect.poll(looks).toEqual(['TIMER', 'TIMER']);
  expect(before).toEqual(['FREE_COINS', 'FREE_COINS']);
});

test('the button shows the next bonus also when the server has told of it while the coins were flying', async () => {
  const { server, bonus, look, tap, say } = await play();
  let stop!: (error: Error) => void;
  server.answer(TimeBonusServer.process.path, () => new Promise((_, fail) => (stop = fail)));
  await tap('collectBtn');
  await expect.poll(() => stop).toBeDefined();
  const asked = () => server.calls.filter((path) => path === 'info').length;
  const before = asked();
  bonus.readyAt = 60_000;
  say(BonusChanged.type, {});
  await expect.poll(asked).toBe(before + 1);
  stop(new Refused('process', 200, 409, 'It has been collected.'));
  await expect.poll(look).toBe('TIMER');
});

test('a golden spin that is delivered late is played by itself, any other purchase is not', async () => {
  const { session, bonus, look } = await play();
  let spins = 0;
  answer(MegaBonus, { playGoldenSpin: () => (spins++, (bonus.readyAt = 60_000), true) })(session);
  const deliver = (pageType: string) => session.publish(Payments.purchaseRecovered, { extra: { pageType } } as never);
  bonus.bonusTypeId = bonusTypes.GOLDEN_SPIN;
  deliver('PIPVAULT_DELUXE');
  await expect.poll(look).toBe('MEGA_BONUS');
  expect(spins).toBe(0);
  deliver('GOLDEN_SPIN');
  await expect.poll(async () => [spins, await look()]).toEqual([1, 'TIMER']);
});

test('an icon opens its feature, but not while it is locked', async () => {
  const { session, tap, see } = await play();
  const state = new Observable<BarIconState>({ locked: 'Opens at level 20' });
  let opened = 0;
  showBarIcon(session, { icon: 'GIFTS', picture: '', caption: 'gifts', open: () => opened++ }, state);
  await tap('iconBtn');
  await expect.poll(async () => (await see('tooltipText')).text).toBe('Opens at level 20');
  state.value = { badge: 2 };
  await tap('iconBtn');
  expect(opened).toBe(1);
});

test('below the level of its flag an icon is locked, and then its feature says where it stands', async () => {
  const { session, server, tap, see } = await play();
  server.answer('features', () => ({ features: [{ feature: 'Quest', unlockLevelId: 3, isShown: true }] }));
  await session.get(unlockFeatures).initUnlockFeaturesData();
  const badges = new Observable<BarIconState | false>({ badge: 2 });
  let opened = 0;
  showBarIcon(session, { icon: 'QUEST', flag: 'Quest', picture: '', caption: 'quest', open: () => opened++ }, badges);
  await tap('iconBtn');
  await expect.poll(async () => (await see('tooltipText')).text).toBe('unlock_opensAt');
  session.get(wallet).hear({ balance: 0, level: 3, progress: 0, changes: 99 });
  await tap('iconBtn');
  badges.value = false;
  expect([opened, session.get(barIcons).value]).toEqual([1, []]);
});

test('icons that find no room beside the bonus follow after a tap on the last one', async () => {
  const { session, tap, screen } = await play();
  const right = ['DASHES', 'TREAT', 'CHASE', 'HEROES', 'NEWS_FEED', 'GIFTS', 'SPINNERS_LEAGUE', 'PRIZE_CRAZE'] as const;
  for (const icon of right) showBarIcon(session, { icon, picture: '', caption: icon, open() {} });
  const shown = () => screen.all(TextNode).flatMap(({ id, text }) => (id === 'iconTxt' ? text : []));
  await expect.poll(shown).toEqual([...right.slice(0, 4), 'bar_more']);
  await tap('iconBtn', 4);
  await expect.poll(shown).toEqual([...right.slice(4), 'bar_more']);
  await tap('iconBtn', 4);
  await expect.poll(shown).toEqual([...right.slice(0, 4), 'bar_more']);

  const game = session.get(Game);
  game.screen.place(360, 640, 720, 1280);
  game.resized.emit();
  const inColumns = [0, 4, 1, 5, 2, 6, 3, 7].map((i) => right[i]); // the first half above the second
  await expect.poll(shown).toEqual(inColumns);
});

test.each([9, 14])('upright, each of %i icons has its own place', async (count) => {
  const { session, screen, see } = await play();
  const game = session.get(Game);
  game.screen.place(360, 640, 720, 1280);
  game.resized.emit();
  const icons = Object.keys(featureIcons).filter((icon) => icon !== 'REWARDS') as FeatureIcon[];
  for (const icon of icons.slice(0, count)) showBarIcon(session, { icon, picture: '', caption: icon, open() {} });
  const shown = Math.min(count, 12);
  await see('iconBtn', shown - 1);
  const between = () => {
    const places = screen.all(SceneNode).flatMap((node) => (node.id === 'iconBtn' ? node.bounds() : []));
    return places.flatMap((one, i) => places.slice(0, i).map((other) => Math.hypot(one.x - other.x, one.y - other.y)));
  };
  await expect.poll(() => Math.min(...between())).toBeGreaterThan(80);
});

test('while features start after the login, their icons wait for each other', async () => {
  const server = new GameServer(timeBonusStandIn, uiConfigurationStandIn);
  server.change((player) => switchFor(player, iconFlags));
  server.answer('assets', () => ({}));
  const { session, screen, settle } = await startGame([], server);
  session.get(areFeaturesStarting).value = true;
  let answerCards = (_: number) => {};
  const cards = { ...perSession(() => new Observable(3)), ask: () => new Promise<number>((done) => (answerCards = done)) };
  const look = { picture: '', open() {} };
  session.start(() => bottomBar(session, screen));
  barIcon({ ...look, icon: 'GIFTS', caption: 'gifts' })(session);
  barIcon({ ...look, icon: 'QUEST', caption: 'quest', source: cards, state: (badge) => ({ badge }) })(session);
  const shown = async () => (await settle(), screen.all(TextNode).flatMap(({ id, text }) => (id === 'iconTxt' ? text : [])));
  const seen = [await shown()];
  session.get(areFeaturesStarting).value = false;
  seen.push(await shown());
  answerCards(3);
  await expect.poll(shown).toHaveLength(2);
  expect(seen).toEqual([[], []]);
});

test('the placeholder goes through its four states, and a tap beside it closes it', async () => {
  const { session, tap } = await play();
  const placeholder = session.get(bottomPlaceholder);
  const states: string[] = [];
  session.on(placeholder.state.changed, (state) => states.push(state));
  await placeholder.expand();
  await tap('underlay');
  await expect.poll(() => states).toEqual(['SHOWING', 'SHOWN', 'HIDING', 'HIDDEN']);
});
