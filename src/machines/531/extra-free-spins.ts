import { cellOf, cells, keyOf, own, type Spin, triggers } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { playOnce } from '../../machine/screen.ts';
import { locked } from '../../machine/steps/panel.ts';
import { inWholeParts } from '../../runtime/numbers.ts';
import { byKey, int } from '../../runtime/record.ts';

const [scatter, reels] = [1, 5];
/** So many of them bring extra free spins. More begin the series anew, as they do outside of it. */
export const [minScatters, maxScatters] = [1, 2] as const;
export const scatterRevealPath = 'slot/popups/scatterReveal/scene.object';

/** By cell: how many free spins an icon has brought. */
const iconReplacement = own('freeSpinIcons', byKey(int));

/** Where the server tells only the sum, the scatters share it. */
function sharedAmongScatters(spin: Spin): Record<string, number> {
  const found = isExtraFreeSpins(spin) ? cells(spin, scatter) : [];
  const shares = inWholeParts(spin.freeSpins.won, found.length);
  return spin.freeSpins.won >= found.length ? Object.fromEntries(found.map((cell, i) => [keyOf(cell), shares[i]!])) : {};
}

function freeSpinIconTrigger(spin: Spin): Partial<Spin> {
  const told = iconReplacement(spin);
  const values = Object.entries(Object.keys(told).length > 0 ? told : sharedAmongScatters(spin)).map(([key, value]) => {
    const { reel, line } = cellOf(key);
    return { position: line * reels + reel, value };
  });
  const trigger = { triggerId: 0, triggerType: 'ICON_REPLACEMENT', winType: 'FREE_SPINS', values, targetId: 0, targetType: 'COMBINATION' };
  return values.length > 0 ? { triggers: [...spin.triggers, trigger] } : {};
}
const revealed = triggers('ICON_REPLACEMENT', { position: int, value: int });

/** Only where each scatter can show what it brings. */
export const areRevealed = (spin: Spin): boolean => isExtraFreeSpins(spin) && revealed(spin).length > 0;

export function isExtraFreeSpins(spin: Pick<Spin, 'was' | 'fields' | 'playing'>): boolean {
  const found = cells(spin, scatter).length;
  return spin.was === 'freeSpin' && found >= minScatters && found <= maxScatters;
}

/** Each scatter turns over and shows how many more free spins it brings. */
export const extraFreeSpins = feature({
  when: isExtraFreeSpins,
  play: {
    afterWinLines: (spin) =>
      locked(
        revealed(spin).map(({ position, value }) => {
          const cell = keyOf({ reel: position % reels, line: Math.floor(position / reels) });
          return playOnce(scatterRevealPath, 'reveal', { on: cell, texts: { value: `+${value}` } });
        }),
      ),
  },
  brings: { converters: [freeSpinIconTrigger] },
});
