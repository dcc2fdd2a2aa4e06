/*
 * Builds two art packages for the same bar scene, one on a beach at sunset and one on rooftops by
 * moonlight. Both get their props from one function that takes a metal and a wood colour, and both
 * use the same effects. Picture and sound names therefore match, and code that draws the scene can
 * work with either package.
 */
import { landscape } from '../../../assets/faces/landscape.ts';
import { songIn } from '../../../assets/faces/song.ts';
import { art, drawEach, drawing, type Drawings, symbolDrawing } from '../../../assets/package.ts';
import { bell, clink, hat, mallet, run, sparkle } from '../../../assets/sounds/instruments.ts';
import { effect, type Sounds } from '../../../assets/sounds/track.ts';
import { counter, fruitBowl, glass, lampString, liquid, post, shaker } from './drinks.art.ts';
import { drinkLooks } from './model.ts';

/**
 * Maps each look to itself because drawEach takes a record: the key completes the picture name
 * after the prefix and the value goes to the drawing function. The liquids do the same with
 * numbers, so layer 2 becomes liquid-2.
 */
const byName = Object.fromEntries(drinkLooks.map((look) => [look, look]));

const pictures = (metal: string, wood: string): Drawings => ({
  shaker: symbolDrawing(190, () => shaker(metal)),
  ...drawEach(byName, 'glass-', (look) => symbolDrawing(190, () => glass(look))),
  ...drawEach({ 0: 0, 1: 1, 2: 2 }, 'liquid-', (layer) => symbolDrawing(190, () => liquid(layer))),
  shelf: drawing(204, 24, () => counter(204, 24, wood), { over: 0 }),
  post: drawing(30, 72, () => post(wood), { over: 0, slice: [0, 22, 0, 22] }),
  fruit: drawing(300, 170, () => fruitBowl(wood), { over: 12 }),
  lamps: drawing(1600, 110, () => lampString(1600), { over: 0, maxScale: 1 }),
  counter: drawing(1600, 240, () => counter(1600, 240, wood), { over: 0, maxScale: 1 }),
});
const sounds: Sounds = {
  shake: effect(0.9, -23, (into) => {
    // Eight hits 0.1 s apart, the last at 0.7 s, inside the 0.9 s effect. Even ones are louder,
    // which gives the shake its back and forth.
    for (let i = 0; i < 8; i++) hat(into, { at: i * 0.1, level: i % 2 ? 0.5 : 0.9 });
  }),
  pour: effect(1, -21, (into) => {
    run(into, [67, 72, 76, 79], 0.07, mallet);
    clink(into, { at: 0.34, note: 84 });
    sparkle(into, 0.4, 0.5, 8);
  }),
  all: effect(1.4, -19, (into) => {
    run(into, [72, 76, 79, 84, 88], 0.08, bell);
    clink(into, { at: 0.1, note: 79 });
    sparkle(into, 0.3, 1, 18);
  }),
};

/**
 * Scenery and machine number appear twice in each entry, for the landscape and for the song, so
 * change them together.
 */
export default [
  art('cocktail_bonus_minigame', {
    pictures: {
      ...landscape('bar', { machine: 41, scenery: 'beach', light: 'golden sunset' }),
      ...pictures('#c8d4e4', '#c07a34'),
    },
    songs: { music: songIn('beach', 41, 112) },
    sounds: { ...sounds },
  }),
  art('CocktailBonusNewDesign', {
    pictures: {
      ...landscape('bar', { machine: 42, scenery: 'rooftops', light: 'blue moonlight' }),
      ...pictures('#ffc04a', '#5c2c9c'),
    },
    songs: { music: songIn('rooftops', 42, 124) },
    sounds: { ...sounds },
  }),
];
