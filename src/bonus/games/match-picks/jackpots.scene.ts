import { type Look, scene, sprite } from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { around, type BoardLook, boardScene, lines, type Place, shelves } from './board.look.ts';
import { boardVoices, jackpots } from './jackpot-names.ts';

const turned = (places: readonly Place[]): Place[] => places.map(([x, y]) => [y, x]);
/** Above the board, two by two. */
const panelsAbove: Look = { at: 'top', x: 0, y: 160, columns: 2, gap: 32, scale: 1.12 };
/** On tablets in one line, so that the board has the whole width. */
const panelsInLine: Look = { at: 'top', x: 0, y: 102, columns: 4, gap: 14, scale: 0.92 };
const headingAbove: Look = { at: 'top', x: 0, y: 6, size: [560, 92] };

interface JackpotLook extends Omit<BoardLook, 'features'> {
  readonly onShelves?: boolean;
}
const jackpotScene = ({ onShelves = false, ...look }: JackpotLook, ...decor: Parameters<typeof boardScene>[1][]) =>
  scene(
    `${look.assets}/scene@.object`,
    boardScene(
      {
        features: jackpots,
        voices: look.places.length === 19 ? boardVoices : 0,
        ...look,
        panels: { upright: panelsAbove, narrow: panelsInLine, ...look.panels },
      },
      [onShelves && shelves(look.assets, look), decor],
    ),
  );

export default [
  /** Mugs on the shelves behind the bar. */
  jackpotScene({
    assets: 'BonusTavern',
    title: 'match_tavern',
    places: lines([1, 3, 5, 7], 132, 146),
    upright: lines([1, 3, 4, 4, 4], 160, 158),
    size: 150,
    onShelves: true,
    board: { x: -130, y: 44, narrow: { x: 0, y: 78, scale: 0.83 }, upright: { x: 0, y: 150 } },
    heading: { at: 'top left', x: 2, y: 18, size: [360, 92], narrow: headingAbove, upright: { at: 'top', x: 0, y: 46 } },
  }),
  /** Dolls on shelves, three lying and four upright. */
  jackpotScene({
    assets: 'BonusDolls',
    title: 'match_dolls',
    places: lines([5, 6, 5], 152, 182),
    upright: lines([4, 4, 4, 4], 158, 212),
    size: 170,
    onShelves: true,
    board: { x: -130, y: 62, narrow: { x: 0, y: 76, scale: 0.92 }, upright: { x: 0, y: 178 } },
    heading: { x: -130, narrow: headingAbove, upright: { x: 0, y: 46 } },
  }),
  /** Candles on shelves. */
  jackpotScene(
    {
      assets: 'BonusCandles',
      title: 'match_candles',
      places: lines([8, 6, 5], 112, 180),
      upright: lines([5, 5, 5, 4], 132, 196),
      size: 138,
      seat: 'saucer',
      shine: '#ffb04a',
      onShelves: true,
      board: { x: -130, y: 50, narrow: { x: 0, y: 76, scale: 0.93 }, upright: { x: 0, y: 160 } },
      heading: { x: -130, narrow: headingAbove, upright: { x: 0, y: 46 } },
    },
    halo(1300, '#ff9a3a', { x: -130, alpha: 0.5, narrow: { x: 0 } }),
  ),
  /** Masks on an altar. Lying, the panels stand in the corners that it leaves free. */
  jackpotScene(
    {
      assets: 'BonusMasks',
      title: 'match_masks',
      places: turned(lines([1, 2, 3, 4, 3, 2, 1], 148, 134)),
      upright: lines([1, 2, 3, 4, 3, 2, 1], 140, 126),
      size: 150,
      uprightScale: 0.94,
      seat: 'slab',
      board: { y: 28, scale: 0.92, narrow: { scale: 0.88 }, upright: { y: 172, scale: 1 } },
      panels: {
        at: 'middle',
        x: 8,
        y: 28,
        size: [1010, 540],
        columns: 2,
        gap: 372,
        narrow: {},
        upright: { ...panelsAbove, size: ['own', 'own'] },
      },
      heading: { y: 0, size: [460, 84] },
    },
    sprite('BonusMasks/altar', { y: 56, scale: 0.92, narrow: { scale: 0.88 }, upright: { gone: true } }),
    sprite('BonusMasks/altar-upright', { y: 222, gone: true, upright: { gone: false } }),
  ),
  /** Pots in the cells of a comb, which hangs on two cords. */
  jackpotScene(
    {
      assets: 'BonusHive',
      title: 'match_hive',
      places: lines([3, 4, 5, 4, 3], 132, 112),
      upright: lines([3, 4, 5, 4, 3], 132, 112),
      size: 134,
      seat: 'cell',
      board: { x: -110, y: 46, narrow: { x: -110 }, upright: { x: 0, y: 160, scale: 1.03 } },
      panels: { x: -30, y: 44, narrow: { scale: 0.8, x: -12, y: 40 }, upright: panelsAbove },
      heading: {
        at: 'top right',
        x: -5,
        y: 100,
        size: [280, 92],
        narrow: { x: -7, y: 130, size: [240, 92] },
        upright: { at: 'top', x: 0, y: 46 },
      },
    },
    // Upright it hangs below the panels.
    [-1, 1].map((side) =>
      sprite('BonusHive/cord', {
        x: side * 132 - 110,
        y: -532,
        size: [16, 600],
        upright: { x: side * 136, y: -300, size: [16, 360] },
      }),
    ),
  ),
  /** Acorns in two rings, as the squirrel has hidden them. */
  jackpotScene(
    {
      assets: 'BonusAcorns',
      title: 'match_acorns',
      places: [...around(11, 378, 204), ...around(5, 190, 88)],
      upright: [...around(11, 244, 366), ...around(5, 126, 196)],
      size: 134,
      board: { x: -130, y: 62, narrow: { x: 0, y: 100, scale: 0.82 }, upright: { x: 0, y: 165 } },
      heading: { x: -130, narrow: headingAbove, upright: { x: 0, y: 46 } },
    },
    sprite('BonusAcorns/bush', {
      x: -130,
      y: 62,
      narrow: { x: 0, y: 100, scale: 0.82 },
      upright: { gone: true },
    }),
    sprite('BonusAcorns/bush-upright', { y: 165, gone: true, upright: { gone: false } }),
    sprite('BonusAcorns/hero', {
      x: -130,
      y: 86,
      size: [100, 100],
      ...floating(5),
      narrow: { x: 0, y: 122, size: [88, 88] },
      upright: { x: 0, y: 165 },
    }),
  ),
  /** Pots on racks. */
  jackpotScene(
    {
      assets: 'BonusLobsters',
      title: 'match_lobsters',
      places: lines([5, 6, 5], 152, 182),
      upright: lines([4, 4, 4, 4], 164, 196),
      size: 166,
      uprightScale: 0.96,
      onShelves: true,
      board: { x: -130, y: 62, narrow: { x: 0, y: 76, scale: 0.92 }, upright: { x: 0, y: 154 } },
      heading: { x: -130, narrow: headingAbove, upright: { x: 0, y: 46 } },
    },
    sprite('BonusLobsters/hero', {
      at: 'bottom right',
      x: -30,
      y: -12,
      size: [128, 128],
      ...floating(6),
      narrow: { gone: true },
      upright: { gone: true },
    }),
  ),
];
