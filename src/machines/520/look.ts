import { type Child, container, forever, full, par, row, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { smallBoard } from '../../machine/kit/coin-grab-types.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, small } from '../../machine/look/parts.ts';
import { hint, line, mainButton, present } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { coinHolder, glowScene, tallyScene } from './coin-grab.ts';
import { links, temples } from './gong.ts';

const gold = '#ffd060';

const temple = smallBoard('ui/panel-gold', 'symbols/coin', { width: 35, height: 40 });

const counter = (side: 'left' | 'right'): Child =>
  container(
    { at: `bottom ${side}`, x: side === 'left' ? 30 : -30, y: 46, size: [92, 48], upright: { x: 0, y: 35, size: [84, 37] } },
    sprite('ui/meter-red', { size: full }),
    container({ id: `explosion_${side}`, size: full, states: { show: par(flare(420), burst(80)) } }, flash(gold), sparks),
    text('', 'amount', { id: `respin_counter_${side}`, size: full, margin: [8, 2, 8, 2], fontSize: 38 }),
  );

export const look: Look = (theme) => ({
  around: {
    isOnTopEdge: true,
    left: container(
      {
        id: 'gong',
        size: [178, 200],
        narrow: small,
        states: {
          strike: [
            sound(`${theme}/gong`),
            par(flare(1400), burst(170, 900), [
              to({ angle: -7, scale: 1.16 }, 120),
              to({ angle: 6 }, 240),
              to({ angle: -4 }, 240),
              to({ angle: 0, scale: 1 }, 420, 'spring'),
            ]),
            wait(120),
          ],
        },
      },
      halo(230, gold, { alpha: 0.45 }),
      flash(gold),
      sprite(`${theme}/gong`, { size: full, stretch: 'fit' }),
      sparks,
    ),
    right: container({ id: coinHolder, size: [168, 132], narrow: small }, sprite('ui/coins-4', { size: full, stretch: 'fit' })),
    reels: [
      row(
        { at: 'top', y: -32, size: ['own', 30], gap: -4, upright: { y: -27, scale: 0.9 } },
        range(links).map((i) =>
          container(
            {
              id: `chain_${i}`,
              size: [48, 34],
              states: {
                default: to({ brightness: 0.45, scale: 1 }, 160),
                intro: [to({ brightness: 1 }), to({ scale: [0.4, 1] }, 260, 'spring')],
                shine: [to({ brightness: 1 }), forever(to({ scale: 1.14 }, 280), to({ scale: 1 }, 280))],
              },
              state: 'default',
            },
            sprite(`${theme}/link`, { size: [44, 34] }),
          ),
        ),
      ),
      container(
        {
          id: 'respin_counters',
          size: full,
          hidden: true,
          acceptTouch: false,
          states: { show: to({ visible: true, alpha: 1 }), complete: to({ alpha: 0 }, 260), hide: to({ visible: false }) },
        },
        counter('left'),
        counter('right'),
      ),
    ],
  },
  scenes: {
    [glowScene]: container(
      { ...likeSymbol, alpha: 0, states: { glow: to({ alpha: 1 }, 200), end: [to({ scale: 1.4 }, 200), to({ alpha: 0 }, 180)] } },
      glowingFrame(gold),
      halo(190, gold, { alpha: 0.5, blend: 'add' }),
    ),
    [tallyScene]: container(
      {
        size: full,
        states: {
          show: [sound('coins'), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.5, 1] }, 320, 'spring'))],
          paid: [sound('win-3'), par(flare(700), burst(150), [to({ scale: 1.15 }, 200), to({ scale: 1 }, 300, 'spring')])],
        },
      },
      flash(gold),
      sprite('ui/panel-gold', { size: full }),
      sprite('ui/coins-3', { at: 'top', y: -20, size: [96, 76] }),
      text('', 'amount', { id: 'txt_tally', at: 'bottom', y: -12, size: ['92%', 48], fontSize: 34 }),
      sparks,
    ),
    ...Object.fromEntries(
      (['MULTI_COIN_GRAB', 'SUPER_MULTI_COIN_GRAB'] as const).map((type) => [
        temples.startSceneOf(type),
        present(
          theme,
          'machine_coin_grab',
          mainButton('btn_start'),
          halo(520, gold, { alpha: 0.7 }),
          row(
            { y: -46, gap: 20, size: ['own', 'own'] },
            temples.fieldsOfType(type).map(() => temple),
          ),
          line(type === 'SUPER_MULTI_COIN_GRAB' ? 'machine_three_temples' : 'machine_two_temples', { at: 'bottom', y: -62, fontSize: 34 }),
          hint('machine_coin_grab_rule'),
        ),
      ]),
    ),
  },
});
