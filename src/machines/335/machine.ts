import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { patternMarks, type PatternIcon } from './pattern-icon.ts';

/** Each reel has plates of its own colour. */
export const plates: PatternIcon = {
  iconIndex: 2,
  iconStaticPattern: 'slot/plates/plate_{0}.object',
  iconAnimPattern: 'icon_2_{0}',
  reelsCount: 5,
};
export const animIconsHolder = 'anim_icons_holder';

const sake = 19;

/** A counter with a belt, on which the cook lays out the rolls. */
export const m335 = machine(335, {
  pictures: { [plates.iconIndex]: 'served', [sake]: 'sake' },
  marks: { plates: patternMarks(plates) },
  animIconHolders: { 0: animIconsHolder },
  features: { tavern: externalBonus({ type: 'Tavernell', icon: sake }), freeSpins: freeSpins({ count: 8 }), megaWin: megaWin() },
});
