import {
  button,
  type Child,
  container,
  forever,
  full,
  holder,
  on,
  par,
  progress,
  row,
  scene,
  type SourceNode,
  sprite,
  target,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../look/buttons.ts';
import { halo, progressBar } from '../look/parts.ts';
import { themes } from '../look/theme.ts';
import { widgetSize } from './size.ts';

const onRim = { at: 'top', y: 76, size: [108, 28] } as const;
const onBar = (id: string) => text('', 'label-small', { id, size: [96, 26], fontSize: 22 });

/** A logo on a round ground. On its lower rim stands a bar, a counter or a button, and below that the timer. */
const tile = (within: Child, ...bars: readonly SourceNode[]) =>
  container(
    {
      id: 'widget',
      size: widgetSize,
      state: 'plain',
      states: {
        plain: on('shine', to({ alpha: 0 }, 200)),
        shining: on('shine', forever(to({ alpha: 1 }, 600), to({ alpha: 0.4 }, 600))),
      },
    },
    button(
      'widgetBtn',
      { size: full },
      container(
        { at: 'top', y: 2, size: [96, 96] },
        halo(136, '#ffe46a', { id: 'shine', alpha: 0 }),
        holder(
          'Background',
          { margin: 2 },
          sprite('kit/disc', { id: 'cardGround', size: full, tint: themes.house.dark }),
          sprite('kit/disc-light', { id: 'cardLight', size: full, tint: themes.house.light }),
        ),
        within,
        holder('Frame', {}, sprite('kit/ring', { size: full })),
        holder('iconHoloder', { y: -6, size: [80, 80] }),
      ),
      sprite('ui/lock', { id: 'lockStates', at: 'top', y: 58, size: [48, 48] }),
      ...bars,
      container(
        { id: 'counterStates', ...onRim, size: [84, 28] },
        sprite('ui/progress-track', { size: full }),
        text('', 'number', { id: 'counterTxt', size: [74, 26], fontSize: 22 }),
      ),
      container(
        { id: 'timerStates', at: 'bottom', size: [96, 26] },
        sprite('ui/progress-track', { size: full }),
        text('', 'label-small', { id: 'timer', size: [86, 25], fontSize: 22 }),
      ),
    ),
    captionButton('playBtn', '', { ...onRim, y: 68, size: [112, 38], textId: 'playBtnTxt', fontSize: 22 }),
    container(
      { id: 'redDotIndication', at: 'top right', x: -4, size: [30, 28] },
      sprite('ui/badge-red', { size: full }),
      text('1', 'badge', { id: 'redDotAmount' }),
    ),
  );

const standard = tile(
  undefined,
  container(
    { id: 'progressStates', ...onRim },
    progressBar('progressBarWithoutLogo', { size: full, caption: onBar('counterProgressTxt') }),
  ),
  container(
    { id: 'MesTokenCounterStates', ...onRim },
    progressBar('progressBarMES', {
      size: full,
      caption: text('', 'label-small', { id: 'counterTokenTxt', x: 14, size: [70, 26], fontSize: 22 }),
    }),
    holder('tokenHolder', { at: 'left', x: 1, size: [32, 32] }),
  ),
);

// The bar is only a mask here: the liquid is seen as far up as it reaches.
const liquid = tile(
  container(
    { margin: 4 },
    target('level', { alpha: 0 }, progress('progressBar', 'kit/disc', { size: full, toward: 'up' })),
    container(
      { mask: 'level' },
      holder('LiquidColor1', {}, sprite('kit/disc', { size: full, tint: '#f08606' })),
      holder(
        'LiquidColor2',
        { states: { swirl: forever(to({ angle: [0, 360] }, 5000, 'linear')) }, state: 'swirl' },
        sprite('kit/disc-light', { size: full, tint: '#fff08a' }),
      ),
    ),
  ),
  container(onRim, onBar('counterProgressTxt')),
);

const collected = container({ id: 'flyingIconHolder', at: 'top left', x: -40, y: -40, size: [80, 80] });

const gain = scene(
  'FeatureToolkit/Widget/sceneGain.object',
  container(
    {
      id: 'gain',
      y: -40,
      size: [220, 90],
      acceptTouch: false,
      states: { show: par(to({ scale: [0.5, 1] }, 260, 'spring'), to({ alpha: [0, 1] }, 120)), hide: to({ alpha: 0 }, 300, 'in') },
    },
    halo(220, '#ffe46a', { alpha: 0.7 }),
    row({ size: ['own', 84], gap: 10 }, holder('gainHolder', { size: [76, 76] }), text('', 'shout', { id: 'gainTxt', fontSize: 60 })),
  ),
);

export default [
  scene('FeatureToolkit/Widget/sceneWidget@.object', standard),
  scene('FeatureToolkit/Widget/Liquid/sceneLiquidWidget@.object', liquid),
  scene('FeatureToolkit/Widget/sceneCollectedItem.object', collected),
  scene('FeatureToolkit/Widget/Liquid/sceneCollectedItem.object', collected),
  scene('FeatureToolkit/Widget/sceneWidgetCell.object', holder('widgetHolder', { size: widgetSize })),
  gain,
];
