import { cellOf, type Change, own, type Sent, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play } from '../../machine/screen.ts';
import { money } from '../../machine/steps/money.ts';
import { cellsIn } from '../../machine/wire/named-changes.ts';
import { maybe } from '../../runtime/record.ts';

export const dust = 14;
export const dustScene = 'slot/popups/MisteryIcon/scene.object';

const replaced = own('iconsReplacement', { mysteryReveal: maybe((raw: unknown) => raw as Sent) });

/** A converter: the server may tell only here where the dust was. What was in it lies on the reels. */
export function settled(spin: Spin): Partial<Spin> {
  const { changes, fields } = spin;
  if (changes.some(({ by }) => by === 'mysteryIcon')) return {};
  const found = cellsIn(replaced(spin).mysteryReveal, fields[0]!.length).flatMap((key): Change[] => {
    const position = cellOf(key);
    const toIcon = fields[position.field]?.[position.reel]?.[position.line];
    return toIcon === undefined ? [] : [{ by: 'mysteryIcon', position, fromIcon: dust, toIcon }];
  });
  return { changes: [...changes, ...found] };
}

/** Not when the machine is opened again: what that answer has won has been seen. */
export const isRevealed = (spin: Spin): boolean => spin.was !== 'start' && replaced(spin).mysteryReveal !== undefined;

/** The ground shakes as the dust settles. What it has won is counted only when all animals have been seen. */
export const herd = feature({
  when: isRevealed,
  play: {
    beforeReelsStop: () => play('herd', 'run'),
    afterWinLines: () => money.catchUp,
  },
});
