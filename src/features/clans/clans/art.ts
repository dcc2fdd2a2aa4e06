import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';
import { crest, crestIds } from './crests.art.ts';

export default [
  art('Clans/Logos', { pictures: Object.fromEntries(crestIds.map((id) => [`crest${id}`, symbolDrawing(170, () => crest(id))])) }),
  art('Clans/Navigation', {
    pictures: {
      ...landscape('hall', { machine: 12, scenery: 'rooftops', light: 'violet night' }),
      MYCLAN: icon('people-holding-hands', 64),
      WALL: icon('speech-balloon', 64),
      BROWSING: icon('magnifying-glass-tilted-left', 64),
      captain: icon('crown', 48),
    },
  }),
];
