import {
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { opening, soundState, wheel, world } from '../../look/parts.ts';
import { gameFieldsCountToPinCentersMap, itemCount, itemsToWedgeIdMap, ladders, reels, reelSets, wedges } from './model.ts';

const assets = 'BonusOrchard';
const across = 5;

/** The path winds from row to row, upwards. */
const placeOf = (item: number) => {
  const row = Math.floor(item / across);
  const column = row % 2 ? across - 1 - (item % across) : item % across;
  return { x: (column - 2) * 108, y: (2 - row) * 118 };
};
const item = (i: number): SourceNode => {
  const fruit = wedges[itemsToWedgeIdMap[i]!]!;
  return container(
    {
      id: `item_${i}`,
      size: [98, 98],
      ...placeOf(i),
      scale: 0.94,
      states: {
        active: [on('light', to({ alpha: 0.9 }, 120)), to({ scale: 1.1 }, 120), to({ scale: 1 }, 240, 'spring')],
        passed: [on('light', to({ alpha: 0 }, 120)), to({ brightness: 0.62 }, 200)],
      },
    },
    halo(170, '#fffbb0', { id: 'light', alpha: 0 }),
    sprite(`${assets}/crate-${fruit}`, { size: full }),
    sprite(`${assets}/fruit-${fruit}`, { at: 'top left', x: 4, y: 4, size: [40, 40] }),
    looks(
      { id: `prize_${i}`, x: 8, y: 6, size: [64, 64] },
      {
        COINS_MULTIPLIER: sprite('ui/coin', { size: [54, 54] }),
        freeSpins: container(
          {},
          sprite(`${assets}/clover`, { size: full }),
          text('orchard_spins', 'label-small', { x: -8, y: 27, size: [80, 28], fontSize: 24 }),
        ),
        wildReels: container(
          {},
          sprite(`${assets}/star`, { size: full }),
          text('orchard_wild', 'label-small', { x: -8, y: 27, size: [80, 28], fontSize: 24 }),
        ),
        zones: container(
          {},
          sprite(`${assets}/reels`, { y: -6, size: [66, 44] }),
          text('orchard_reels', 'label-small', { x: -8, y: 27, size: [80, 28], fontSize: 24 }),
        ),
      },
    ),
    text('', 'amount', { id: 'value', at: 'bottom', y: -4, size: [94, 32], fontSize: 25 }),
  );
};

/** Where the reels of one, two, three or four fields stand, and how large they are there. */
const pinPlaces = [[0, 0], [-80, 0], [80, 0], [0, -56], [-80, 56], [80, 56], [-80, -56], [80, -56], [-80, 56], [80, 56]] as const; // prettier-ignore
const reelSet = (i: number): SourceNode =>
  container(
    {
      id: `reel_${i}`,
      size: [150, 100],
      alpha: 0,
      states: { anim: [to({ alpha: 1 }), to({ scale: 1.2, brightness: 1.3 }, 140), to({ scale: 1, brightness: 1 }, 320, 'spring')] },
    },
    container(
      { size: full, scale: 0.88 },
      sprite(`${assets}/reels`, { size: full }),
      range(reels).map((reel) =>
        container({ id: `wild_${reel}`, x: (reel - 2) * 24.5, size: [22, 70] }, sprite(`${assets}/wild`, { size: full })),
      ),
    ),
  );

const shines = { anim: [to({ scale: 1.14, brightness: 1.3 }, 130), to({ scale: 1, brightness: 1 }, 260, 'spring')] };
const counter = (caption: string, id: string, anim: string, y: number, icon: string, ground: string): SourceNode =>
  container(
    { id: anim, y, size: [318, 84], states: shines },
    sprite(`ui/panel-${ground}`, { size: full }),
    sprite(icon, { at: 'left', x: 14, size: [60, 60] }),
    text(caption, 'caption', { at: 'top', x: 32, y: 6, size: [220, 28], fontSize: 23 }),
    text('0', 'amount', { id, x: 32, y: 12, size: [230, 46], fontSize: 38 }),
  );

export default scene(
  `${assets}/scene@.object`,
  container(
    {
      id: 'game',
      states: { ...opening('wheelMain', 'orchard', 'fields', 'counters'), game: to({ alpha: 1 }), default: to({ alpha: 0 }, 260) },
    },
    world(assets),
    (
      [
        ['sound_wheel_stop', 'stop'],
        ['sound_collection', 'gather'],
        ['sound_free_game_increment', 'more'],
        ['sound_add_reel_collected', 'more'],
        ['sound_hop', 'hop'],
        ['sound_climb', 'climb'],
      ] as const
    ).map(([id, media]) => soundState(id, `${assets}/${media}`)),
    soundState('sound_coins_collected', 'coins'),
    container(
      { size: [1310, 700], fit: 1, narrow: { size: [1240, 930], fit: 0.98 }, upright: { size: [700, 1380] } },
      container(
        {
          id: 'segment_win',
          x: -440,
          y: -38,
          size: [600, 600],
          scale: 0.66,
          narrow: { y: -262, scale: 0.56 },
          upright: { x: -130, y: 516, scale: 0.55 },
          states: {
            win: on('beam', repeat(3, to({ alpha: 0.95 }, 110), to({ alpha: 0.15 }, 130)), to({ alpha: 0.7 }, 120)),
            default: on('beam', to({ alpha: 0 }, 120)),
          },
        },
        wheel(
          assets,
          {
            sectors: wedges.length,
            onSector: (i) =>
              container(
                {
                  id: `segment_${i}`,
                  states: { start_game: on('flash', repeat(8, to({ alpha: 0.8 }, 180), to({ alpha: 0.1 }, 180)), to({ alpha: 0 })) },
                },
                sprite(`${assets}/beam`, { id: 'flash', size: full, alpha: 0, blend: 'add' }),
              ),
          },
          sprite(`${assets}/hub`, { size: [170, 170] }),
        ),
      ),
      captionButton('btn_start', 'orchard_turn', {
        x: -440,
        y: 262,
        size: [280, 96],
        touchable: false,
        narrow: { y: -38, scale: 0.86 },
        upright: { x: 196, y: 516, scale: 0.98 },
        states: { up: to({ brightness: 1 }), dis: to({ brightness: 0.6 }, 100) },
      }),
      container(
        { x: 38, y: 20, size: [580, 620], scale: 0.92, narrow: { x: 190, y: 0, scale: 1.42 }, upright: { x: 0, y: -50, scale: 1.12 } },
        container(
          { id: 'orchard', size: full },
          sprite(`${assets}/fence`, { size: full }),
          // From crate to crate, behind both.
          Object.keys(ladders).map((foot) => {
            const { x, y } = placeOf(Number(foot));
            return sprite(`${assets}/ladder`, { x, y: y - 59, size: [48, 90] });
          }),
          range(itemCount).map(item),
          container(
            { id: 'runner', x: -240, y: 296, size: [96, 96], acceptTouch: false },
            container(
              { y: -18, size: [68, 68] }, // above what its crate says
              sprite(`${assets}/runner`, {
                size: full,
                states: { runs: forever(to({ y: -7, angle: 4 }, 190), to({ y: 0, angle: -4 }, 190, 'in')) },
                state: 'runs',
              }),
            ),
          ),
        ),
      ),
      container(
        { id: 'fields', x: 478, y: -170, size: [320, 270], narrow: { x: -440, y: 122, scale: 0.8 }, upright: { x: -172, y: -545 } },
        sprite('ui/panel-teal', { size: full }),
        text('orchard_fields', 'caption', { at: 'top', y: 10, size: [290, 28], fontSize: 23 }),
        container({ id: 'pin_wild_reel', y: 14, size: [20, 20] }),
        Object.values(gameFieldsCountToPinCentersMap)
          .flat()
          .map((pin) => container({ id: `pin_reel_aray_${pin}`, x: pinPlaces[pin]![0], y: 14 + pinPlaces[pin]![1], size: [20, 20] })),
        range(reelSets).map(reelSet),
      ),
      container(
        { id: 'counters', x: 478, y: 130, size: [320, 280], narrow: { x: -440, y: 345, scale: 0.8 }, upright: { x: 172, y: -545 } },
        counter('orchard_free_spins', 'txt_fs', 'txt_fs_anim', -92, `${assets}/clover`, 'blue'),
        counter('bonus_total_win', 'txt_total_win', 'total_win_anim', 0, 'ui/coin', 'purple'),
        counter('orchard_team', 'txt_total_win_0', 'total_win_anim_0', 92, `${assets}/team`, 'pink'),
        container({ id: 'pin_fs', y: -92, size: [20, 20] }),
        container({ id: 'pin_coins_txt', size: [20, 20] }),
        container(
          {
            id: 'fly_1',
            y: 92,
            x: -120,
            size: [90, 90],
            alpha: 0,
            states: {
              fly: [to({ alpha: 1, x: -120 }), par(to({ x: 30 }, 420), [wait(260), to({ alpha: 0 }, 160)])],
              default: to({ alpha: 0, x: -120 }),
            },
          },
          halo(150, '#ffe46a'),
          sprite('ui/coin', { size: [64, 64] }),
        ),
      ),
      container(
        { id: 'fly_0', size: [90, 90], alpha: 0, acceptTouch: false, states: { fly: to({ alpha: 1 }), default: to({ alpha: 0 }, 80) } },
        halo(190, '#fffbb0'),
        sprite(`${assets}/star`, { size: [64, 64] }),
      ),
    ),
  ),
);
