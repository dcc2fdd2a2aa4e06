import { either, inFreeSpin, own, type Spin, triggered } from '../../machine/answer.ts';
import { changes } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { play, playOnce, set } from '../../machine/screen.ts';
import { panel } from '../../machine/steps/panel.ts';
import { int, maybe } from '../../runtime/record.ts';
import { par } from '../../runtime/steps.ts';

/** In one kind of free spins the bear shakes wild berries from the bushes, in the other they roll over the reels. */
export const [shaking, rolling] = [0, 1] as const;
export const bearScene = 'slot/popups/IntroRandomWild1/scene.object';
export const [wild, double, triple] = [0, 12, 13] as const;
const wilds: ReadonlySet<number> = new Set([wild, double, triple]);

const roll = either(triggered('MOVE_ICON'), (spin) => spin.changes.some(({ by }) => by === 'previousStickyIcons'));
const falling = (spin: Spin) => changes(spin).filter(({ toIcon }) => wilds.has(toIcon));

/** What the berries do tells the kind of a series, also when they rest for a spin. */
const kindShown = own('berriesKind', maybe(int));
function watchBerries(spin: Spin): Partial<Spin> {
  const isSameSeries = spin.was !== 'spin' && !spin.freeSpins.first;
  const berriesKind = roll(spin) ? rolling : falling(spin).length > 0 ? shaking : isSameSeries ? kindShown(spin.before) : undefined;
  return { part: { ...spin.part, berriesKind } };
}
/** Until they do anything, the number of the kind must tell it: a server may have others. */
const kindIn = (spin: Spin): typeof shaking | typeof rolling => ((kindShown(spin) ?? spin.freeSpins.mode) === rolling ? rolling : shaking);

const places = { [shaking]: 'fullscreen_bushes', [rolling]: 'fullscreen_hills' } as const;
const hideAll = par(...Object.values(places).map((place) => play(place, 'hide')));

/** Each kind of free spins has a place of its own. */
export const fullscreens = feature({
  play: {
    freeSpinsBegin: (spin) => spin.freeSpins.first && play(places[kindIn(spin)], 'show'),
    freeSpinsRestore: (spin) => set(places[kindIn(spin)], 'static'),
    afterReelsStop: (spin) => {
      const [before, now] = [spin.before && kindIn(spin.before), kindIn(spin)];
      const isOther = spin.was === 'freeSpin' && spin.next === 'freeSpin' && before !== undefined && before !== now;
      return isOther && par(play(places[before], 'hide'), play(places[now], 'show'));
    },
    freeSpinsEnd: () => hideAll,
  },
  brings: { converters: [watchBerries] },
});

/** The bear stands up and shakes the bushes, and then the berries fall. */
export const shakes = feature({
  when: inFreeSpin,
  model: (spin) => ({ isShaken: falling(spin).length > 0, isRolling: kindIn(spin) === rolling }),
  play: {
    // Whoever sees wilds on their way can't stop the reels.
    duringReelsStop: ({ isShaken, isRolling }) => (isShaken || isRolling) && panel.off,
    afterReelsStop: ({ isShaken }) => isShaken && playOnce(bearScene, 'show'),
  },
});
