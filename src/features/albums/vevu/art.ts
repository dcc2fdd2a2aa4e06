import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, symbolDrawing } from '../../../../assets/package.ts';
import { bell, hat } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { boxSounds } from '../../../framework/look/boxes.art.ts';
import { big, emblem, heroPortrait, small, thingCard, wholeBag } from './bags.art.ts';
import { wardrobes } from './theme.ts';

const folder = 'GlimHeroes/GlimVevu';
const pieces = (name: string, { inside, front, lid }: typeof small) => ({
  [`${name}-inside`]: symbolDrawing(300, inside),
  [`${name}-front`]: symbolDrawing(300, front),
  [`${name}-lid`]: symbolDrawing(300, lid),
});
const cardSound = effect(0.4, -21, (into) => (hat(into, { band: 2200, length: 0.09 }), bell(into, { at: 0.05, note: 79, length: 0.25 })));

export default [
  art(`${folder}/Arena`, { pictures: landscape('hall', { machine: 64, scenery: 'castle', light: 'golden evening' }) }),
  art(`${folder}/Cards`, {
    pictures: Object.fromEntries(
      wardrobes.flatMap(({ name, hero, colour, things }) => [
        [name, symbolDrawing(170, () => heroPortrait(hero, colour))],
        ...things.map((thing, i) => [`${name}-${i}`, symbolDrawing(150, () => thingCard(thing, colour))] as const),
      ]),
    ),
  }),
  art(`${folder}/Bag`, { pictures: { ...pieces('bag', small), ...pieces('big-bag', big) }, sounds: { ...boxSounds, card: cardSound } }),
  art(`${folder}/Store`, {
    pictures: { bag: symbolDrawing(190, () => wholeBag(small)), 'big-bag': symbolDrawing(220, () => wholeBag(big)) },
  }),
  art(`${folder}/FeatureWidget`, { pictures: { emblem: symbolDrawing(140, emblem) } }),
];
