import { cells, type Grid, keyOf, own, type Spin } from '../../machine/answer.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { undoChanges } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { add, flight, play, remove, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const goldenEgg = 12;

/** What each low symbol becomes, in the order in which they hatch. */
export const upgradeIconsConfig: Readonly<Record<number, number>> = { 11: 31, 10: 30, 9: 29, 8: 28 };
export const hatching = [11, 10, 9, 8] as const;
export const [hatchScene, chickScene] = ['slot/upgrade/hatch.object', 'slot/upgrade/chick.object'] as const;
export const nest = (icon: number): string => `nest_${icon}`;

const told = own('upgradeFeature', { eliminatedIconIds: list(int), upgradedIconIds: list(int), newUpgradedIconIds: list(int) });

/** Some symbols no longer come, and the next spin may change that. */
export function isUpgradeEnabled(spin: Spin): boolean {
  const { eliminatedIconIds, upgradedIconIds } = told(spin);
  return (spin.route.next === 'spin' || /activate/i.test(spin.route.next)) && (eliminatedIconIds.length > 0 || upgradedIconIds.length > 0);
}

/** For what runs past. */
export const goneIcons = (spin: Spin): Readonly<Record<number, number>> =>
  Object.fromEntries(told(spin).eliminatedIconIds.map((icon) => [icon, upgradeIconsConfig[icon] ?? icon]));

/** The symbols of the reels, as they have landed, that have just been upgraded. */
export function upgradedIcons(reels: Grid, newIds: readonly number[]) {
  const found = reels.flatMap((lines, reelId) => lines.map((iconId, nestId) => ({ iconId, reelId, nestId, reelEngineId: 0 })));
  const upgraded = found.filter(({ iconId }) => newIds.includes(iconId));
  return {
    isEnabled: found.length > 0 && newIds.length > 0,
    upgradedIcons: upgraded.map((originIconInfo) => ({ toIconId: upgradeIconsConfig[originIconInfo.iconId] ?? -1, originIconInfo })),
  };
}

const rest = (spin: Spin) => [
  hatching.map((icon) => set(nest(icon), told(spin).upgradedIconIds.includes(icon) ? 'hatched' : 'egg')),
  set('nest', isUpgradeEnabled(spin) ? 'warm' : 'cold'),
];

const restAtBet: Step<Slot> = (m) => rest(atChosen(m));

export const upgrades = feature({
  model: (spin) => ({ spin, ...upgradedIcons(undoChanges(spin.reels, spin, 0), told(spin).newUpgradedIconIds) }),
  play: {
    init: () => restAtBet,
    betChosen: () => restAtBet,
    afterReelsStop: ({ spin, isEnabled, upgradedIcons }) => {
      const [egg] = cells(spin, goldenEgg).map(keyOf);
      const nests = hatching.filter((icon) => told(spin).newUpgradedIconIds.includes(icon)).map(nest);
      return [
        isEnabled && [
          egg !== undefined && [
            play(egg, 'win'),
            par(...nests.map((to) => flight(chickScene, { from: egg, to, ms: 560 }))),
            set(egg, 'default'),
          ],
          par(...nests.map((each) => play(each, 'hatch'))),
          par(
            ...upgradedIcons.map(({ toIconId, originIconInfo: { reelId: reel, nestId: line } }) => {
              const on = keyOf({ reel, line });
              const as = `hatch_${on}`;
              return [
                add(hatchScene, { as, on }),
                play(as, 'crack'),
                toIconId >= 0 && replaceIcon({ reel, line }, toIconId),
                play(as, 'open'),
                remove(as),
              ];
            }),
          ),
        ],
        rest(spin),
      ];
    },
    idle: () => restAtBet,
  },
  takes: [goldenEgg],
  brings: { stops: [undoChanges] },
});
