import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon } from '../../../../assets/package.ts';

/** A hall of arches, in the blue of the aces. */
export default art('GlimCardsVer2/AceChallenge', {
  pictures: { ...landscape('court', { machine: 52, scenery: 'courtyard', light: 'blue torchlight' }), spade: icon('spade-suit', 160) },
});
