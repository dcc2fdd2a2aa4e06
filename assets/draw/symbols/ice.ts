import { INK, type Tones } from '../colours.ts';
import { glint, halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, group, line, path } from '../svg.ts';
import { METAL } from '../treasure.ts';

const SNOW: Tones = ['#ffffff', '#dcf2ff', '#8ac0ea'];
const ICE: Tones = ['#f0fcff', '#7ad0ff', '#2a7ad8'];
const NIGHT: Tones = ['#7a8ae0', '#2e3a8a', '#141a50'];
const RED: Tones = ['#ff9a8a', '#f02a3e', '#8f0626'];
const GOLD: Tones = ['#fff08a', '#ffb81f', '#e07408'];

const arm = 'M128 128V26M128 62L102 38M128 62L154 38M128 92L108 74M128 92L148 74';
const sixTimes = (width: number, stroke: string) =>
  each(6, (i) => group({ transform: `rotate(${i * 60} 128 128)` }, line(arm, stroke, width)));

export const iceSymbols = {
  snowflake: () =>
    halo(128, 128, 126, '#a0f0ff', 0.8) +
    sixTimes(34, INK) +
    sixTimes(21, '#4aa8f0') +
    sixTimes(14, '#dff6ff') +
    solid([{ d: oval(128, 128, 20), c: ICE, round: true, soft: 4 }], { line: 8 }) +
    glint(190, 58, 28),
  penguin: () =>
    solid([
      { d: 'M84 222C56 222 54 244 86 244H116V222zM172 222C200 222 202 244 170 244H140V222z', c: GOLD, soft: 4 },
      {
        d: 'M66 122C34 134 26 176 40 194C54 192 66 176 72 158zM190 122C222 134 230 176 216 194C202 192 190 176 184 158z',
        c: NIGHT,
        soft: 4,
      },
      {
        d: 'M128 14C176 14 194 52 194 92C204 130 204 230 128 232C52 230 52 130 62 92C62 52 80 14 128 14z',
        c: NIGHT,
        round: [0.4, 0.2, 0.8],
        soft: 8,
      },
    ]) +
    path('M128 104C172 96 178 150 172 182C166 216 90 216 84 182C78 150 84 96 128 104z', { fill: '#f4fbff' }) +
    path('M128 82C120 46 80 46 82 82C84 106 112 112 128 104C144 112 172 106 174 82C176 46 136 46 128 82z', { fill: '#f4fbff' }) +
    path(oval(106, 76, 9, 11), { fill: INK }) +
    path(oval(150, 76, 9, 11), { fill: INK }) +
    path(oval(103, 72, 3.4), { fill: '#fff' }) +
    path(oval(147, 72, 3.4), { fill: '#fff' }) +
    solid([{ d: 'M112 90Q128 80 144 90Q136 108 128 108Q120 108 112 90z', c: GOLD, soft: 3 }], { line: 6, drop: false }) +
    solid(
      [
        { d: 'M70 112C104 132 152 132 186 112L190 134C152 152 104 152 66 134z', c: RED, soft: 4 },
        { d: 'M152 136L180 132L186 186L160 188z', c: RED, soft: 4, seam: 4 },
      ],
      { line: 8, drop: false },
    ),
  igloo: () =>
    solid([
      { d: 'M22 204C16 96 70 44 128 44C186 44 240 96 234 204z', c: SNOW, round: [0.4, 0.25, 0.8], soft: 8 },
      { d: 'M82 212V168C82 128 174 128 174 168V212z', c: ICE, soft: 6, seam: 7 },
    ]) +
    line(
      'M30 158H78M178 158H226M42 112H214M74 70H182M102 44V70M154 44V70M128 72V112M80 74L70 110M176 74L186 110M54 114V156M96 114V134M160 114V134M202 114V156M40 160V202M216 160V202',
      '#7ab4e6',
      6,
      { opacity: 0.85 },
    ) +
    path('M98 212V174C98 146 158 146 158 174V212z', { fill: '#10206a', stroke: INK, 'stroke-width': 5 }) +
    halo(128, 196, 36, '#ffc45a', 0.95, 28) +
    path(box(10, 206, 236, 22, 11), { fill: '#f4fcff', stroke: INK, 'stroke-width': 6 }) +
    path(oval(78, 88, 20, 9), { fill: '#fff', transform: 'rotate(-36 78 88)' }) +
    glint(196, 74, 24),
  mittens: () => {
    const mitten = (mirror: number) =>
      group(
        { transform: `translate(${mirror > 0 ? 0 : 256} 0) scale(${mirror} 1) rotate(-12 80 130)` },
        solid([
          { d: 'M42 92C42 46 126 46 126 92V116C146 96 168 112 158 132L126 176H42z', c: RED, soft: 7 },
          { d: box(32, 168, 104, 44, 16), c: SNOW, soft: 5, seam: 7 },
        ]),
        line('M84 88V136M64 100L104 124M104 100L64 124', '#fff', 7),
        path(oval(60, 74, 8, 14), { fill: '#fff', opacity: 0.5, transform: 'rotate(24 60 74)' }),
      );
    return line('M66 206C90 250 166 250 190 206', INK, 15) + line('M66 206C90 250 166 250 190 206', '#ffd86a', 7) + mitten(-1) + mitten(1);
  },
  lantern: () =>
    halo(128, 138, 126, '#ffc45a', 0.9) +
    line('M92 62C92 10 164 10 164 62', INK, 20) +
    line('M92 62C92 10 164 10 164 62', '#c8d8f0', 9) +
    solid([
      { d: 'M70 92H186L178 210H78z', c: ['#fffbe0', '#ffd45a', '#ff9a1e'], round: [0.5, 0.62, 0.6], soft: 5 },
      { d: 'M58 92L92 54H164L198 92z', c: NIGHT, soft: 5, seam: 6 },
      { d: box(62, 204, 132, 30, 10), c: NIGHT, soft: 5, seam: 6 },
    ]) +
    line('M128 94V204M74 130H182M76 172H180', NIGHT[1], 7) +
    path('M128 132C152 156 150 192 128 196C106 192 104 156 128 132z', { fill: '#fffbe8' }) +
    path('M60 90L92 56H164L176 70C140 62 104 72 60 90z', { fill: '#fff' }) +
    solid([{ d: oval(128, 50, 9), c: METAL, round: true, soft: 2 }], { line: 6, drop: false }) +
    glint(186, 112, 24),
};
