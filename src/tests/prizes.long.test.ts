import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { IUIFactory } from '../framework/views/view.ts';
import { newId } from '../runtime/base/bytes.ts';
import { clock } from '../runtime/clock.ts';
import { Refused, Unreachable } from '../runtime/server.ts';
import { wallet } from '../runtime/wallet.ts';
import { Granted, hears } from '../stand-in/events.ts';
import { inventoryOf } from '../stand-in/inventory.ts';
import type { Story } from '../stand-in/story.ts';
import { InternalPaymentServer } from '../store/payments/server.ts';
import { userBonuses } from '../store/user-bonuses/api.ts';
import { chosenStories } from './chosen-stories.ts';
import type { Regular, Visit } from './days.ts';
import { enter, playerOf } from './story-player.ts';
import { loadClient } from './testkit.ts';

/** One of each way in which prizes are paid. */
const kinds =
  'albums/vevu/a full set,album-factory/a pack,clans/dash/prizes wait,club/entrance,daily-treat/first,digging/night,elevator/grab,enhancer/forge,inbox/bonuses,lava/leaving,mega-bonus/won,party/opened,prize-craze/locked,roller-wins/thrown,shop/old coins,stamp-cards/store';
/** These come by themselves. */
const unasked = 'gacha/capsules,heroes/the drum,jackpots/progressive/wheelPrize,lucky-spin/won,wheel-game/highRoller,wheel-game/premium';
const chosen = [
  ...chosenStories(kinds, { inMachines: true }),
  ...chosenStories(unasked, { inMachines: true, happen: true }).filter(({ story }) => !story.opens),
].filter(({ path }) => !path.startsWith('machines/'));
beforeAll(async () => void (await loadClient()));
afterEach(() => void vi.useRealTimers());

type Trouble =
  | 'the answer gets lost'
  | 'the service is in trouble'
  | 'another device was faster'
  | 'no answer tells the balance'
  | 'the player is elsewhere by then';
/** With these, only the game itself can bring the balance up to date. */
const balanceless = new Set<Trouble | undefined>(['no answer tells the balance', 'the player is elsewhere by then']);

let gifts = 0;
hears(Granted, () => void gifts++);

/** The trouble comes with the first request that pays, which is `payment`. Payments have tests of their own. */
function watchPrizes({ server }: Regular, visit: Visit, trouble?: Trouble, payment?: string) {
  const watched = { paidBy: '', paidAt: 0, isOnItsWay: false };
  const send = server.send.bind(server);
  /** What is asked for again goes by the same guid, as the conveyor sends it. */
  let lost: { readonly wish: string; readonly guid: unknown } | undefined;
  server.send = async (call) => {
    if (call.http === 'GET' || !call.isRepeatable || call.path === InternalPaymentServer.update.path) return send(call);
    const { guid, ...args } = call.args as { readonly guid?: unknown };
    const wish = JSON.stringify([call.path, args]);
    const sendAs = (id: unknown) => send({ ...call, args: guid === undefined ? args : { ...args, guid: id } });
    if (trouble === 'the service is in trouble' && !lost && call.path === payment) {
      lost = { wish, guid };
      watched.isOnItsWay = true;
      throw new Refused(call.path, 500, 500);
    }
    if (trouble === 'another device was faster') await sendAs(newId()).catch(() => {});
    const [before, askedAt] = [gifts, clock.now()];
    const answer = await sendAs(lost?.wish === wish ? lost.guid : guid);
    if (lost?.wish === wish) watched.isOnItsWay = false;
    if (gifts === before) return answer;
    if (trouble === 'the player is elsewhere by then' && !watched.paidBy) {
      visit.goOn();
      await visit.session.delay(500);
    }
    watched.paidAt ||= askedAt;
    watched.paidBy ||= call.path;
    if (trouble !== 'the answer gets lost' || lost) return answer;
    lost = { wish, guid };
    watched.isOnItsWay = true;
    throw new Unreachable(call.path);
  };
  return watched;
}

async function open(story: Story, trouble?: Trouble) {
  const player = playerOf(story);
  if (balanceless.has(trouble)) player.server.manners = ['balanceless'];
  const visit = await enter({ ...story, opens: () => {} }, player);
  if (story.happens) player.server.change(story.happens);
  const look = () => visit.play(story.opens ?? (() => {}), story.taps);
  await look();
  return { player, visit, look };
}

/** Does more than lead away. */
const pays = (button: string) => !/#(close|exit|back|btn_?(back|close))/i.test(button);
async function buttonsOf(story: Story): Promise<string[]> {
  const { visit } = await open(story);
  const { buttons } = visit.read();
  await visit.logOut();
  return [...new Set(buttons)].filter(pays);
}

const failures = /AnError|SomethingBad|Unreachable|Failed/;
const failureIn = (visit: Visit) => visit.read().texts.find((text) => failures.test(text));

interface Way {
  readonly trouble?: Trouble;
  readonly payment?: string;
  /** So many ms the player looks at it first. */
  readonly hesitates?: number;
}
/** The player taps it, and once more if they have read that the answer is lost. */
async function collect(story: Story, button: string, { trouble, payment, hesitates = 0 }: Way = {}) {
  const { player, visit, look } = await open(story, trouble);
  await visit.pass(hesitates);
  const built = vi.spyOn(visit.session.get(IUIFactory), 'create');
  const watched = watchPrizes(player, visit, trouble, payment);
  const tap = async (id: string, row = 0) => {
    await visit.tap(id, row);
    await visit.pass(6000);
  };
  const id = button.split('#').at(-1)!;
  const [caption = ''] = visit.captions(id);
  await tap(id);
  const failure = failureIn(visit);
  if (failure) for (const ok of ['okBtn', 'leftBtn']) await tap(ok);
  if (failure && watched.isOnItsWay) {
    const row = () => visit.captions(id).indexOf(caption);
    if (visit.read().buttons.includes(button) && row() < 0) await visit.back(); // its list has moved on
    if (row() < 0) await look();
    await tap(id, Math.max(0, row()));
  }
  const [coins, items] = player.server.change((one) => [one.coins, JSON.stringify(inventoryOf(one))]);
  const { shown } = visit.session.get(wallet);
  const held = visit.session.get(userBonuses).held.length;
  await visit.logOut();
  return { ...watched, failure, coins, items, shown, held, scenes: built.mock.calls.map(([{ path }]) => path) };
}
type Collected = Awaited<ReturnType<typeof collect>>;

/** Until the player has taken a prize, the balance may wait. */
const owns = ({ coins, items, shown }: Collected, usual: Collected) =>
  coins === usual.coins && items === usual.items && (shown === coins || shown === usual.shown)
    ? []
    : [`${coins} coins, of which ${shown} are shown, and ${items} in place of ${usual.coins}, ${usual.shown} and ${usual.items}`];

const faultsOf: Readonly<Record<Trouble, (now: Collected, usual: Collected) => readonly string[]>> = {
  'the answer gets lost': (now, usual) => [
    ...owns(now, usual),
    ...new Set(usual.scenes.filter((path) => !now.scenes.includes(path)).map((path) => `${path} never comes`)),
  ],
  // A bonus that is still held comes again by itself.
  'the service is in trouble': (now, usual) => (now.held > usual.held ? [] : owns(now, usual)),
  'another device was faster': ({ failure }) => (failure ? [failure] : []),
  'no answer tells the balance': owns,
  // What they have not tapped yet still waits there.
  'the player is elsewhere by then': ({ coins, shown }, usual) =>
    shown === coins || shown === usual.shown ? [] : [`${shown} coins are shown in place of ${coins}`],
};

test.each(chosen)('$path: whatever happens on the way, the player gets what they tap, once, and sees it', async ({ story }) => {
  for (const level of ['log', 'info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const faults: string[] = [];
  for (const button of await buttonsOf(story)) {
    const usual = await collect(story, button);
    if (!usual.paidBy) continue;
    for (const [trouble, faultsIn] of Object.entries(faultsOf) as [Trouble, (typeof faultsOf)[Trouble]][]) {
      const now = await collect(story, button, { trouble, payment: usual.paidBy });
      let found = faultsIn(now, usual);
      // Jackpots grow meanwhile.
      const later = now.paidAt - usual.paidAt;
      if (found.length > 0 && later > 0) found = faultsIn(now, await collect(story, button, { hesitates: later }));
      faults.push(...found.map((fault) => `${button}, ${trouble}: ${fault}`));
    }
  }
  expect(faults).toEqual([]);
});
