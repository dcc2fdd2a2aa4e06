import { type Look, scene, sprite } from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { around, type BoardLook, boardScene, lines, type Place } from './board.look.ts';
import { boardVoices, jackpots } from './jackpot-names.ts';

const turned = (places: readonly Place[]): Place[] => places.map(([x, y]) => [y, x]);
/** Above the board, two by two. */
const panelsAbove: Look = { at: 'top', x: 0, y: 196, columns: 2, scale: 1.2 };

const jackpotScene = (look: Omit<BoardLook, 'features'>, ...decor: Parameters<typeof boardScene>[1][]) =>
  scene(
    `${look.assets}/scene@.object`,
    boardScene(
      {
        features: jackpots,
        voices: look.places.length === 19 ? boardVoices : 0,
        ...look,
        panels: { upright: panelsAbove, narrow: { scale: 0.86, x: -8 }, ...look.panels },
      },
      decor,
    ),
  );

export default [
  /** Mugs, piled up on the bar. */
  jackpotScene(
    {
      assets: 'BonusTavern',
      title: 'match_tavern',
      places: lines([1, 3, 5, 7], 124, 128),
      upright: lines([1, 3, 4, 4, 4], 160, 158),
      size: 128,
      uprightScale: 1.16,
      board: { x: -130, y: 62, narrow: { x: -120, scale: 0.8 }, upright: { x: 0, y: 150 } },
      heading: { at: 'top left', x: 26, y: 18, size: [360, 92], upright: { at: 'top', x: 0, y: 70 } },
    },
    sprite('BonusTavern/keg', { at: 'bottom left', x: 4, y: -4, size: [140, 140], upright: { gone: true } }),
  ),
  /** Dolls on two benches, bent towards the stove. */
  jackpotScene({
    assets: 'BonusDolls',
    title: 'match_dolls',
    places: Array.from({ length: 16 }, (_, i): Place => {
      const [line, count] = i < 9 ? [0, 9] : [1, 7];
      const share = (i - line * 9) / (count - 1) - 0.5;
      return [share * (line ? 690 : 860), (line ? 190 : 20) - 140 * (1 - 4 * share ** 2) + (line ? 60 : 0)];
    }),
    upright: lines([3, 4, 5, 4], 136, 196),
    size: 122,
    uprightScale: 1.1,
    board: { x: -140, y: 40, narrow: { x: -125, scale: 0.82 }, upright: { x: 0, y: 160 } },
    heading: { x: -130, upright: { x: 0, y: 70 } },
  }),
  /** Candles on the arms of a chandelier. */
  jackpotScene(
    {
      assets: 'BonusCandles',
      title: 'match_candles',
      places: lines([9, 6, 4], 102, 160),
      upright: lines([5, 5, 5, 4], 132, 190),
      size: 116,
      uprightScale: 1.12,
      seat: 'saucer',
      board: { x: -130, y: 50, narrow: { x: -120, scale: 0.82 }, upright: { x: 0, y: 160 } },
      heading: { x: -130, upright: { x: 0, y: 70 } },
    },
    halo(1300, '#ff9a3a', { x: -130, alpha: 0.5 }),
  ),
  /** Masks on a temple wall. */
  jackpotScene({
    assets: 'BonusMasks',
    title: 'match_masks',
    places: turned(lines([1, 2, 3, 4, 3, 2, 1], 136, 128)),
    upright: lines([1, 2, 3, 4, 3, 2, 1], 164, 126),
    size: 134,
    board: { x: -130, y: 50, narrow: { x: -120, scale: 0.82 }, upright: { x: 0, y: 165 } },
    heading: { at: 'top left', x: 24, y: 16, size: [400, 92], upright: { at: 'top', x: 0, y: 70 } },
  }),
  /** Pots in the cells of a comb. */
  jackpotScene({
    assets: 'BonusHive',
    title: 'match_hive',
    places: lines([3, 4, 5, 4, 3], 132, 112),
    upright: lines([3, 4, 5, 4, 3], 132, 112),
    size: 134,
    seat: 'cell',
    board: { x: -110, y: 46, narrow: { x: -110 }, upright: { x: 0, y: 160, scale: 1.06 } },
    heading: { at: 'top left', x: 20, y: 16, size: [330, 92], upright: { at: 'top', x: 0, y: 70 } },
  }),
  /** Acorns in two rings, as the squirrel has hidden them. */
  jackpotScene(
    {
      assets: 'BonusAcorns',
      title: 'match_acorns',
      places: [...around(11, 390, 210), ...around(5, 190, 90)],
      upright: [...around(11, 265, 370), ...around(5, 105, 190)],
      size: 122,
      uprightScale: 1.08,
      board: { x: -130, y: 62, narrow: { x: -120, scale: 0.84 }, upright: { x: 0, y: 165 } },
      heading: { x: -130, upright: { x: 0, y: 70 } },
    },
    sprite('BonusAcorns/hero', { x: -130, y: 66, size: [110, 110], ...floating(5), narrow: { x: -120 }, upright: { x: 0, y: 165 } }),
  ),
  /** Pots on the planks of the jetty. */
  jackpotScene(
    {
      assets: 'BonusLobsters',
      title: 'match_lobsters',
      places: lines([5, 6, 5], 138, 156),
      upright: lines([4, 4, 4, 4], 158, 176),
      size: 134,
      uprightScale: 1.1,
      board: { x: -130, y: 66, narrow: { x: -120, scale: 0.8 }, upright: { x: 0, y: 165 } },
      heading: { x: -130, upright: { x: 0, y: 70 } },
    },
    sprite('BonusLobsters/hero', { at: 'bottom right', x: -20, y: -16, size: [150, 150], ...floating(6), upright: { gone: true } }),
  ),
];
