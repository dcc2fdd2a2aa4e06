import {
  button,
  column,
  container,
  full,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { grabScenes } from '../../machine/kit/coin-grab.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, spark } from '../../machine/look/parts.ts';
import { chest, gems, gemScene, placeOfGem } from './gems.ts';
import { hours, markOf, sundial } from './sundial.ts';
import { tooltip, tooltipButton } from './tip.ts';

const tints = ['#5ab0ff', '#5aff9a', '#ff6a7a', '#f0f8ff'];

const gem = (type: number): SourceNode =>
  row(
    {
      id: placeOfGem(type),
      size: [136, 34],
      gap: 6,
      states: {
        grow: [sound('coin'), par(on('stone', to({ scale: [1.7, 1] }, 320, 'spring')), flare(360))],
        full: [sound('win-2'), par(on('stone', repeat(3, to({ scale: 1.6 }, 130), to({ scale: 1 }, 150))), flare(800))],
      },
    },
    container({ size: [38, 34] }, flash(tints[type]), sprite(`symbols/${gems[type]!.name}`, { id: 'stone', size: [36, 36] })),
    text('', 'amount', { id: 'value', size: [88, 32], fontSize: 27 }),
  );

const gemChest = (theme: string): SourceNode =>
  container(
    { size: [168, 268], narrow: { size: [104, 236] }, upright: { size: [414, 112] } },
    sprite(`${theme}/panel`, { size: full }),
    container(
      {
        id: chest,
        at: 'top',
        y: 2,
        size: [130, 112],
        narrow: { scale: 0.74 },
        upright: { at: 'left', x: 6, y: 0, scale: 0.9 },
        states: {
          default: [on('closed', to({ visible: true, angle: 0 })), visible('opened', false), on('prize', to({ alpha: 0 }))],
          open: [
            on('closed', repeat(4, to({ angle: 6 }, 60), to({ angle: -6 }, 60))),
            sound('win-3'),
            visible('closed', false),
            par(
              on('opened', to({ visible: true, scale: [0.7, 1.15] }, 420, 'spring')),
              on('prize', to({ alpha: 1, scale: [0.2, 1] }, 420, 'spring')),
              flare(1000),
              burst(170, 1000),
            ),
            wait(1100),
          ],
        },
        state: 'default',
      },
      sprite('ui/chest', { id: 'closed', size: [112, 112] }),
      sprite('ui/chest-open', { id: 'opened', size: [112, 112], hidden: true }),
      flash(),
      sparks,
      text('', 'shout', { id: 'prize', y: 20, size: [160, 64], fontSize: 52, alpha: 0 }),
    ),
    column(
      {
        at: 'bottom',
        y: -10,
        size: ['own', 'own'],
        gap: 2,
        narrow: { scale: 0.7, y: -4 },
        upright: { at: 'right', x: -14, y: 0, columns: 2, scale: 1 },
      },
      gems.map((_, type) => gem(type)),
    ),
  );

const angleOf = (hour: number) => -66 + 44 * hours.findIndex((each) => each === hour);

/** Its shadow moves on, hour by hour, until it stays. */
const dial = (theme: string): SourceNode =>
  container(
    {
      id: sundial,
      size: [400, 400],
      hidden: true,
      states: {
        default: to({ visible: false }),
        ...Object.fromEntries(
          hours.map((hour) => [
            `hour_${hour}`,
            [
              to({ visible: true, scale: 1, alpha: 1 }),
              on('shadow', to({ angle: -100 })),
              sound('big-win'),
              par(to({ scale: [0.3, 1], alpha: [0, 1] }, 360, 'spring'), on('sun', to({ alpha: [0, 0.9] }, 500))),
              on('shadow', to({ angle: angleOf(hour) }, 500 + 260 * hours.indexOf(hour), 'linear')),
              sound('scatter-3'),
              par(on(markOf(hour), repeat(2, to({ scale: 1.5 }, 150), to({ scale: 1 }, 170))), flare(700), burst(230, 700)),
              wait(500),
            ],
          ]),
        ),
        set: par(to({ scale: 0.15, alpha: 0 }, 320, 'in')),
      },
    },
    rays(900, '#fff0a0', { id: 'sun', alpha: 0 }),
    halo(620, '#fffbe0', { alpha: 0.7 }),
    sprite(`${theme}/sundial`, { size: [390, 390] }),
    sprite(`${theme}/shadow`, { id: 'shadow', size: [64, 300] }),
    hours.map((hour) => {
      const turned = (angleOf(hour) * Math.PI) / 180;
      return text('', 'shout', {
        id: markOf(hour),
        x: 142 * Math.sin(turned),
        y: -142 * Math.cos(turned),
        size: [100, 66],
        fontSize: 58,
      });
    }),
    flash('#fff0a0'),
    sparks,
  );

const tip = (theme: string): SourceNode =>
  container(
    {
      id: tooltip,
      size: [560, 236],
      hidden: true,
      states: {
        show: [to({ visible: true }), sound('popup-open'), to({ scale: [0.4, 1], alpha: [0, 1] }, 300, 'spring')],
        hide: [to({ alpha: 0 }, 180, 'in'), to({ visible: false })],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    row(
      { at: 'top', y: 22, gap: 12, size: ['own', 'own'] },
      gems.map(({ name }) => sprite(`symbols/${name}`, { size: [58, 58] })),
    ),
    text('machine_gem_tip', 'body', { y: 6, size: [500, 66], wrap: true, fontSize: 26 }),
    captionButton('btn', 'machine_got_it', { at: 'bottom', y: -14, size: [200, 58] }),
  );

/** An old urn shakes, and what was in it takes its place. */
const urn = (theme: string): SourceNode =>
  container(
    {
      ...likeSymbol,
      states: {
        closed: [to({ alpha: 1 }), on('urn', to({ scale: 1, alpha: 1 }))],
        open: [
          on('urn', repeat(3, to({ angle: -7 }, 50), to({ angle: 7 }, 50)), to({ angle: 0 }, 40)),
          sound('scatter-2', 0.5),
          par(on('urn', to({ scale: 1.35, alpha: 0 }, 300)), flare(360), burst(90, 420)),
        ],
      },
    },
    flash(),
    sprite(`symbols/${theme}-urn`, { id: 'urn' }),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    left: gemChest(theme),
    right: button(
      tooltipButton,
      {
        size: [64, 64],
        hidden: true,
        upright: { size: [56, 56] },
        states: { show: to({ visible: true, alpha: 1 }, 160), default: [to({ alpha: 0 }, 160), to({ visible: false })] },
      },
      sprite('ui/round-purple', { size: full }),
      text('?', 'shout', { size: full, fontSize: 40 }),
    ),
    reels: [dial(theme), tip(theme)],
  },
  scenes: {
    ...grabScenes(theme, {
      title: 'machine_scarab_hunt',
      symbol: `${theme}-blue-scarab`,
      picture: `${theme}/sundial`,
      stays: 'machine_scarabs_stay',
      rule: 'machine_scarab_hunt_rule',
    }),
    'slot/popups/MisteryIcon/scene.object': urn(theme),
    ...Object.fromEntries(
      gems.map(({ name }, type) => [gemScene(type), spark(tints[type]!, sprite(`symbols/${name}`, { size: [72, 72] }))]),
    ),
  },
});
