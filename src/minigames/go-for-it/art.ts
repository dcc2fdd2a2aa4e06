/*
 * Draws the pictures of the card game and composes its music and sound effects, all in code. The
 * card faces are made from the same list of ids that the rules use, so a new family there also
 * asks for a drawing here.
 */
import { art, drawing, icon } from '../../../assets/package.ts';
import { bell, chord, clink, pluck, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { cardIds } from './cards.ts';
import { back, blank, captain, card, cardHeight, cardWidth, parchment, pile, place, quay, table } from './harbour.art.ts';

/**
 * Gives faces, back, blank and place one size, so they can lie exactly over each other.
 */
const ofCard = (draw: () => string) => drawing(cardWidth, cardHeight, draw, { over: 0 });

export default art('Go4It', {
  pictures: {
    tavern: drawing(1600, 1600, quay, { over: 0, maxScale: 1 }),
    table: drawing(1500, 1000, table, { over: 0, maxScale: 1 }),
    back: ofCard(back),
    blank: ofCard(blank),
    place: ofCard(place),
    ...Object.fromEntries(cardIds.map((id) => [`card-${id}`, ofCard(() => card(id))])),
    deck: drawing(150, 202, () => pile(false), { over: 0 }),
    jokers: drawing(150, 202, () => pile(true), { over: 0 }),
    compass: icon('compass', 170),
    map: icon('world-map', 170),
    captain: drawing(256, 256, captain, { over: 10 }),
    parchment: drawing(120, 80, parchment, { over: 8, slice: [24, 24, 24, 24] }),
  },
  songs: { music: { beatsAMinute: 108, root: 55, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 5, busy: 0.5 } },
  sounds: {
    deal: effect(0.9, -24, (into) => {
      // One rustle for each of the five cards, starting at 0, 0.11, 0.22, 0.33 and 0.44; the last
      // ends at 0.53.
      for (let i = 0; i < 5; i++) play(into, { at: i * 0.11, wave: 'noise', length: 0.09, fall: 3, band: 2600, level: 1 });
    }),
    turn: effect(0.4, -25, (into) => {
      play(into, { wave: 'noise', length: 0.1, fall: 2, band: 1800, cutTo: 3200, level: 0.9 });
      clink(into, { at: 0.07, note: 79 });
    }),
    take: effect(0.5, -23, (into) => {
      play(into, { wave: 'noise', length: 0.14, fall: 2, band: 1400, level: 0.8 });
      thump(into, { at: 0.12, level: 0.4 });
    }),
    set: effect(1.4, -19, (into) => {
      run(into, [67, 72, 76, 79], 0.09, pluck);
      // Four notes at steps of 0.09 fill 0.36, so the chord comes in where a fifth note would.
      chord(into, [72, 76, 79, 84], bell, { at: 0.36 });
      sparkle(into, 0.4, 0.6, 10);
    }),
  },
});
