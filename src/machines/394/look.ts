import {
  button,
  container,
  forever,
  full,
  looks,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { promoPage } from '../../machine/look/info.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { columnsOf, type Look, onlyWithRoom, widget, widgetAmount } from '../../machine/look/parts.ts';
import { line, mainButton, present } from '../../machine/look/popups.ts';
import { scene } from './coin-wheels.ts';
import { startPopup } from './machine.ts';

const eighths = [0, 1, 2, 3, 4, 5, 6, 7];

const wheel = (theme: string, metal: 'silver' | 'gold', light: string): SourceNode[] => [
  container(
    {
      id: `${metal}DimmedCircle`,
      hidden: true,
      states: { default: to({ alpha: 0 }, 160), dim: to({ visible: true, alpha: [0, 0.8] }, 200) },
    },
    halo(300, '#1c0a30', { alpha: 1 }),
  ),
  container(
    {
      id: `${metal}Wheel`,
      hidden: true,
      states: {
        default: to({ visible: false }),
        show: [to({ visible: true }), to({ scale: [0.4, 1] }, 360, 'spring')],
        game_craze: [
          to({ visible: true }),
          par(to({ scale: [0.4, 1.16] }, 420, 'spring'), on(`${metal}Craze`, to({ alpha: [0, 1] }, 300))),
        ],
        ...Object.fromEntries(eighths.map((stop) => [`stop_${stop}`, on(`${metal}Disc`, to({ angle: [0, 1440 - 45 * stop] }, 1300))])),
      },
    },
    rays(360, '#ff5ac8', { id: `${metal}Craze`, alpha: 0, turnMs: 2500 }),
    halo(240, light),
    sprite(`${theme}/${metal}-wheel`, { id: `${metal}Disc`, size: [184, 184] }),
  ),
];

const pack = (theme: string, i: number): SourceNode =>
  button(
    `btn_pack_game_craze${i}`,
    { size: [250, 270], upright: { size: [190, 270] } },
    sprite('ui/panel-gold', { size: full }),
    halo(230, '#ffffff', { y: -40, alpha: 0.6 }),
    sprite(`${theme}/gold-wheel`, { y: -40, size: [150, 150] }),
    text('', 'amount', { id: `txt_bet_game_craze${i}`, at: 'bottom', y: -20, size: ['84%', 52], fontSize: 36 }),
  );

export const look: Look = (theme, machine) => ({
  around: {
    left: widget(
      'freeSpinsCounter',
      theme,
      `symbols/${theme}-scatter`,
      {
        hidden: true,
        upright: { size: [168, 104] },
        states: {
          show: [to({ visible: true }), to({ scale: [0.4, 1] }, 420, 'spring')],
          more: [to({ scale: 1.2 }, 160), to({ scale: 1 }, 360, 'spring')],
          hide: to({ visible: false }),
        },
      },
      widgetAmount({ id: 'txt_freeSpinsCount', at: 'top right', y: 18, size: [76, 54], fontSize: 46 }),
      looks(
        { id: 'txt_spins', at: 'bottom', y: -12, size: [146, 26], ...onlyWithRoom },
        {
          spins: text('machine_free_spins', 'caption', { size: full, fontSize: 20 }),
          spin: text('machine_free_spin', 'caption', { size: full, fontSize: 20 }),
        },
      ),
    ),
    reels: container(
      { at: 'bottom', y: 46, size: ['100%', 58], upright: { y: 36 } },
      columnsOf(machine, (reel, place) =>
        container(
          place,
          sprite(`${theme}/socket`, { size: [70, 60] }),
          sprite(`symbols/${theme}-1`, { id: `bottomLine_${reel}`, scale: 0.42 }),
        ),
      ),
    ),
  },
  scenes: {
    [scene]: container(
      {
        states: {
          default: to({ visible: true }),
          wheel_silver: [on('silverDimmedCircle', to({ visible: true }), to({ alpha: [0, 0.8] }, 200)), par(flare(500), burst(130))],
          wheel_gold: [on('goldDimmedCircle', to({ visible: true }), to({ alpha: [0, 0.8] }, 200)), par(flare(500), burst(160))],
          prize: [
            sound('coins'),
            par(flare(600), burst(170), on('txt_amount', to({ visible: true }), to({ scale: [0.3, 1] }, 360, 'spring'))),
            wait(350),
          ],
        },
      },
      wheel(theme, 'silver', '#c8e4ff'),
      wheel(theme, 'gold', '#ffe46a'),
      sprite('ui/star', { y: -98, size: [34, 34] }),
      flash(),
      sparks,
      text('', 'shout', { id: 'txt_amount', hidden: true, size: [168, 58], fontSize: 46 }),
    ),
    [startPopup]: present(
      theme,
      'machine_bullseyes',
      mainButton('btn_start'),
      row(
        { y: -30, gap: 24, size: ['own', 'own'] },
        ['silver', 'gold', 'silver'].map((metal, i) =>
          sprite(`${theme}/${metal}-wheel`, {
            size: [i === 1 ? 190 : 150, i === 1 ? 190 : 150],
            states: { turn: forever(to({ angle: [0, i === 1 ? 360 : -360] }, 6000, 'linear')) },
            state: 'turn',
          }),
        ),
      ),
      line('machine_bullseyes_rule', { at: 'bottom', y: -46, fontSize: 30 }),
    ),
    [promoPage]: container(
      {},
      text('machine_craze', 'title', { at: 'top', y: 10, size: ['100%', 60], fontSize: 50 }),
      text('machine_craze_rule', 'body', { at: 'top', y: 74, size: ['100%', 34], fontSize: 24 }),
      row(
        { y: 50, gap: 20, size: ['own', 'own'] },
        [0, 1, 2].map((i) => pack(theme, i)),
      ),
    ),
  },
});
