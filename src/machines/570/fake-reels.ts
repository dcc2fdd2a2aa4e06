import { own, type Sent, type Spin } from '../../machine/answer.ts';
import { sendEvent } from '../../machine/kit/bus.ts';
import { sprinkled } from '../../machine/kit/strips.ts';
import { feature, type Recipe } from '../../machine/machine.ts';
import { event, topic } from '../../runtime/bus.ts';
import { int, list } from '../../runtime/record.ts';

export const banner = 701;
const knight = 2;

/** How many cells above each reel the next icon from outside hangs. */
const distancesIn = own('externalIconDistances', list(int));

/** Puts an icon of its own just beyond the first field's reels, by that distance. */
export const nearIcons =
  (iconIds: Readonly<Record<number, number>>): NonNullable<Recipe['aboveResult']> =>
  (icon, reel, { spin, field }) =>
    (field === 0 ? iconIds[distancesIn(spin)[reel] ?? 0] : undefined) ?? icon;

export const FakeReels = topic('GB.Machines:570', { switched: event<string>('FakeReelsSwitched') });

/** A visit to the machine is known by the answer that opened it. */
const visitOf = (spin: Spin): Sent => (spin.opening ?? spin).raw;
const changed = new WeakSet<Sent>();
const spins = new WeakMap<Sent, number>();

export const moreKnights = sprinkled(knight, 4, { when: (spin) => changed.has(visitOf(spin)) });

/** Once in a visit, with the answer to its second spin, other strips are called for. */
export const fakeReels = feature({
  play: {
    init: (_, m) => void m.host.on(FakeReels.switched, () => changed.add(visitOf(m.spin))),
    beforeReelsStop: (spin) => {
      const spinCounter = spins.get(visitOf(spin)) ?? 0;
      spins.set(visitOf(spin), spinCounter + 1);
      return spinCounter === 1 && sendEvent(FakeReels.switched, 'change fake reels');
    },
  },
});
