/*
 * Puts the club into chosen situations and opens the place where each can be seen: arena, tab,
 * hint panel or golden spin. A story's `given` writes the membership that `clubOf` keeps,
 * `happens` then lets points come in, and `opens` leads to the place. Stories that name no way of
 * their own lean on the shared `opens`, which gets the tutorial out of the way first.
 */
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { MegaBonus } from '../../../lobby/bottom-bar/api.ts';
import { Tabs } from '../../../lobby/tabs/api.ts';
import { promotions } from '../../../lobby/top-bar/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { words } from '../../../runtime/words.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { days } from '../../../stand-in/time.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { openArena } from './arena.ts';
import { clubOf } from './stand-in.ts';
import { TouchPointPanel } from './touch-point.ts';
import { arenaTutorialType } from './tutorial.ts';

/**
 * Writes straight into the kept state, so no points are earned and no prize or message arises. The
 * end is set ahead because `settle` would otherwise close the month at once, and old actions are
 * emptied so that they don't come up in the arena. Cashback, messages and the bonus time stay as
 * they were.
 */
const member = (level: number, points: number) => (player: Player) =>
  void Object.assign(clubOf(player), { level, points, endsAt: clock.now() + days(17), actions: [] });
/**
 * Goes through the inventory, so the club counts these points as in play. From 480, 40 more make
 * 520: past the 500 for entry, so class 1 begins with 20. From 9900 in class 3, 200 more pass
 * 10,000 and win the final prize, with no higher class to begin.
 */
const earns = (points: number) => (player: Player) => void grant(player, [item(SkuId.GLIM_CLUB_POINTS, points)]);

/**
 * The skip has to be finished before the arena opens. `firstVisit` passes `openArena` itself
 * instead, and so keeps the tutorial.
 */
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, arenaTutorialType, 'Local');
  await openArena(host);
}

export default stories(
  { opens, isAlone: true, sees: 'aceMachineBtn' },
  {
    outside: member(0, 180),
    deluxe: member(2, 2700),
    entrance: { given: member(0, 480), happens: earns(40), sees: 'okBtn', closes: ['okBtn'] },
    finalPrize: { given: member(3, 9900), happens: earns(200), sees: 'okBtn' },
    tab: {
      given(player) {
        member(2, 1300)(player);
        // This is what today's losses bring back tomorrow; the bonus held below is a separate one
        // that can be collected now, so the tab has both to show.
        clubOf(player).cashback = 1_840_000;
        holdBonus(player, 'CASHBACK', [skuOf(SkuId.COINS, 2_650_000)], { level: 2 }, clock.now() + days(2));
      },
      opens(host) {
        host.get(promotions).value = [{ id: 'double-xp', type: 'DOUBLE_XP', endsAt: clock.now() + days(1) }]; // seen in the upper bar
        host.publish(Tabs.forceOpen, { type: 'CLUB_V2', staysOpen: true });
      },
      sees: 'itemTimerTxt',
    },
    withoutGems: {
      given(player) {
        member(2, 1840)(player);
        switchFor(player, { [segments.SECOND_CURRENCY]: false });
      },
      // Deliberately empty: it replaces the shared `opens`, so the arena stays shut.
      opens() {},
      sees: 'clubBalanceTxt',
      isInRoom: true,
    },
    touchPoint: {
      opens: (host) =>
        host.show(TouchPointPanel, {
          classType: 'Supreme',
          text: words(host, 'club_touch_supreme'),
          currentBenefit: '+60%',
          dynamicFinalPrizeIconUrl: 'ClubV2/Tab/final_reward',
          panelAlignment: 'top',
          staysMs: 600_000,
        }),
      sees: 'touchPointTxt',
    },
    // What the club adds to a golden spin, before it is spun
    bonus: {
      given(player) {
        // Class 3 makes the club's share of a golden spin 25 percent, its `TIME_BONUS`.
        member(3, 2000)(player);
        grant(player, [item(SkuId.GOLDEN_SPIN, { configurationId: 103 })]);
      },
      opens: (host) => host.ask(MegaBonus.playGoldenSpin, { isRestore: true }),
      sees: 'touchPointTxt',
      mustBePlayed: true,
    },
    firstVisit: { given: member(1, 700), opens: openArena, sees: 'bubbleTxt' },
  },
);
