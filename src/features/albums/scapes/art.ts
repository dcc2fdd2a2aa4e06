/*
 * Gathers drawings and sounds into named art packs: one for each room, one for the main screen and
 * one for the widget. Room and item names come from the `rooms` list and are looked up again among
 * the drawings of the furniture module, so both sides have to use the same names. A room's view
 * and its interior are separate pictures. The interior has see-through windows, so the view
 * belongs behind it.
 */
import { background } from '../../../../assets/draw/background.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, lin, path, within } from '../../../../assets/draw/svg.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, keys, mallet, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { drawItem, houseKey, houseRoof, roomDrawings } from './furniture.art.ts';
import { finishes, type RoomName, rooms, roomSize, viewWidth } from './theme.ts';

/**
 * The type asks for an entry per room name, so a new room does not compile until it has a view
 * here and colours in `skies`.
 */
const views: Readonly<Record<RoomName, Parameters<typeof themeOf>[0]>> = {
  parlour: { machine: 33, scenery: 'harbour', light: 'peach morning', frame: 'brass' },
  bedroom: { machine: 64, scenery: 'harbour', light: 'navy starlight', frame: 'brass' },
  terrace: { machine: 12, scenery: 'beach', light: 'coral dawn', frame: 'brass' },
};
/**
 * 330 and 390 add up to 720, so the sea goes on down behind wall and floor and leaves no gap below
 * a window.
 */
const sky = (above: string, below: string, sea: string) =>
  path(box(0, 0, roomSize.width, 330), { fill: lin([above, below]) }) + path(box(0, 330, roomSize.width, 390), { fill: sea });
const viewOf = (room: RoomName) => background(themeOf(views[room]), viewWidth, roomSize.height);

/** So small, a view is only its colours. */
const skies: Readonly<Record<RoomName, () => string>> = {
  parlour: () => sky('#8ad0f8', '#ffe0b8', '#2c90c0'),
  bedroom: () => sky('#141c5c', '#4860a8', '#0c1844'),
  terrace: () => sky('#6ac0f0', '#ffd0b0', '#2ca0c8'),
};
/** The room with all that belongs into it, seen from further away. */
const preview = ({ name, items }: (typeof rooms)[number]) =>
  drawing(
    264,
    108,
    () => {
      // Items are joined in the order of the list, so a later one covers an earlier one. Finish 2
      // stands for all of them here.
      const all = Object.entries(items).map(([item, [x, y]]) => at(x, y, 1, drawItem(item, 2)));
      // With a room 1760 wide the scale is 0.15, which turns 720 of height into exactly 108. The
      // sky goes first because it must show through the window holes.
      return within(box(0, 0, 264, 108, 14), at(0, 0, 264 / roomSize.width, skies[name](), roomDrawings[name](), ...all));
    },
    { over: 0 },
  );

const soft = { over: 0, maxScale: 1 } as const;
/**
 * Item pictures are called after item and finish, such as `sofa-2`. Previews are numbered by their
 * place in `rooms`, so reordering that list changes which room `preview-0` shows.
 */
export default [
  // A player downloads the room that they look at.
  ...rooms.map(({ name, items }) =>
    art(`Scapes/Rooms/${name}`, {
      pictures: {
        view: drawing(viewWidth, roomSize.height, () => viewOf(name), { ...soft, detail: 0.7 }),
        room: drawing(roomSize.width, roomSize.height, roomDrawings[name], soft),
        ...Object.fromEntries(
          Object.entries(items).flatMap(([item, [, , width, height]]) =>
            finishes.map((finish) => [
              `${item}-${finish}`,
              drawing(width, height, () => drawItem(item, finish), { over: 24, maxScale: 1.5 }),
            ]),
          ),
        ),
      },
    }),
  ),
  art('Scapes/MainScreen', {
    pictures: {
      ...Object.fromEntries(rooms.map((room, i) => [`preview-${i}`, preview(room)])),
      roof: drawing(716, 290, houseRoof, { over: 2 }),
      hammer: icon('hammer', 96),
      brush: icon('paintbrush', 96),
    },
    songs: { music: { beatsAMinute: 96, root: 55, scale: 'major', lead: 'mallet', beat: 'soft', seed: 51, busy: 0.4 } },
    sounds: {
      placed: effect(1.1, -18, (into) => {
        play(into, { wave: 'triangle', note: 34, to: 28, length: 0.25, level: 1, fall: 0.2 });
        // The three clinks come at 0.1, 0.17 and 0.24 with notes 60, 65 and 70, rising out of the
        // low thud.
        for (let i = 0; i < 3; i++) clink(into, { at: 0.1 + i * 0.07, note: 60 + i * 5, level: 0.4 });
        run(into, [67, 72, 76, 79], 0.08, mallet, { at: 0.3, length: 0.2 });
        sparkle(into, 0.5, 0.5, 8);
      }),
      upgraded: effect(1.4, -19, (into) => {
        run(into, [72, 76, 79, 84, 88, 91], 0.09, bell, { length: 0.5 });
        sparkle(into, 0.4, 0.9, 16);
      }),
      finished: effect(2.4, -18, (into) => {
        run(into, [60, 64, 67, 72, 76, 79, 84], 0.12, keys, { length: 0.6 });
        // Starts on 84, the note on which the run of keys ends, and carries it on upwards.
        run(into, [84, 88, 91, 96], 0.14, bell, { at: 0.9, length: 0.7 });
        sparkle(into, 0.8, 1.4, 20);
      }),
    },
  }),
  // Apart, since hall and machines show them without the house.
  art('Scapes/Widget', {
    pictures: { key: symbolDrawing(128, houseKey), house: symbolDrawing(150, () => at(0, 0, 1, noto('house-with-garden'))) },
  }),
];
