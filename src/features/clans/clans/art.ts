import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { crest, crestIds, ground } from './crests.art.ts';

export default [
  art('Clans/Logos', {
    pictures: Object.fromEntries(
      crestIds.flatMap((id) => [
        [`crest${id}`, symbolDrawing(170, () => crest(id))],
        [`ground${id}`, drawing(256, 320, () => ground(id), { detail: 0.5 })],
      ]),
    ),
  }),
  art('Clans/Navigation', {
    pictures: {
      ...landscape('hall', { machine: 12, scenery: 'rooftops', light: 'violet night' }),
      MYCLAN: icon('woman-and-man-holding-hands-medium-light-skin-tone-medium-dark-skin-tone', 200),
      WALL: icon('speech-balloon', 64),
      BROWSING: icon('magnifying-glass-tilted-left', 64),
      CHALLENGES: icon('person-climbing', 64),
      TUTORIAL: icon('open-book', 48),
      REGATTA: icon('sailboat', 64),
      captain: icon('crown', 200),
    },
  }),
  art('clan_tutorial', {}),
];
