import {
  button,
  container,
  forever,
  full,
  on,
  par,
  progress,
  raise,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { floating, halo, withIcon } from '../../../framework/look/parts.ts';

/** On a ribbon below the hero. */
const extraPrize = container(
  { id: 'prize', at: 'top', y: 48, size: [114, 28], hidden: true },
  sprite('ui/progress-gold', { size: full }),
  container(
    {
      id: 'rewardStates',
      state: 'coins',
      states: showingOnly({ coins: ['coins'], gems: ['gems'], coinsWithGems: ['coins', 'gems'] }),
    },
    row(
      { gap: 5, size: ['own', 28], fit: 0.94 },
      withIcon('ui/coin', 21, text('', 'label-small', { id: 'coinsTxt', fontSize: 22 }), { id: 'coins' }),
      withIcon('ui/gem', 21, text('', 'label-small', { id: 'gemsTxt', fontSize: 22 }), { id: 'gems' }),
    ),
  ),
  text('', 'label-small', { id: 'missionTimerTxt', size: ['92%', 26], fontSize: 22, alpha: 0 }),
);

/** A medal that fills up from below with the next token; its hero sits in the middle, and the tokens stand on the rim. */
const widget = ([dark, light]: readonly [dark: string, light: string], hero: string, token: string): SourceNode =>
  container(
    {
      id: 'widgetStates',
      size: [116, 132],
      state: 'empty',
      states: {
        empty: [visible('call', false), on('hero', to({ brightness: 0.82 }))],
        filling: [visible('call', false), on('hero', to({ brightness: 1 }))],
        full: [visible('call'), on('hero', to({ brightness: 1 })), on('call', forever(to({ alpha: 1 }, 500), to({ alpha: 0.35 }, 500)))],
      },
    },
    button(
      'widgetBtn',
      { size: full },
      container(
        {
          id: 'missionStates',
          size: full,
          state: 'hidden',
          // The hero looks over the ribbon, on which the prize and its time take turns.
          states: {
            hidden: [visible('prize', false), on('hero', to({ scale: 1, y: 0 }))],
            shown: [
              visible('prize'),
              on('hero', to({ scale: 0.76, y: -9 })),
              raise('tooltip_show'),
              par(
                on('rewardStates', forever(to({ alpha: 1 }, 200), wait(2800), to({ alpha: 0 }, 200), wait(1800))),
                on('missionTimerTxt', forever(to({ alpha: 0 }, 200), wait(2800), to({ alpha: 1 }, 200), wait(1800))),
              ),
            ],
          },
        },
        container(
          { at: 'top', y: 2, size: [96, 96] },
          halo(140, '#ffe46a', { id: 'call', hidden: true }),
          sprite('kit/disc', { size: full, margin: 2, tint: dark }),
          progress('progressBar', 'kit/disc', { size: full, margin: 7, tint: light, toward: 'up' }),
          sprite('kit/ring', { size: full }),
          container({ id: 'hero', y: -15, size: [60, 60] }, sprite(hero, { size: full, stretch: 'fit', ...floating(3, 1800) })),
        ),
        extraPrize,
      ),
      container(
        { at: 'top', y: 74, size: [106, 30] },
        sprite('ui/progress-track', { size: full }),
        container(
          {
            id: 'organicToken',
            at: 'left',
            x: -4,
            size: [38, 38],
            state: 'rests',
            states: {
              rests: to({ scale: 1, y: 0 }),
              arrives: [
                sound('Seasonal/Widget/token'),
                par(to({ scale: [2.4, 1] }, 360, 'in'), to({ y: [-70, 0] }, 360, 'in')),
                to({ scale: 1.25 }, 70),
                to({ scale: 1 }, 200, 'spring'),
              ],
            },
          },
          sprite(token, { size: full, stretch: 'fit' }),
        ),
        text('0/0', 'number', { id: 'organicTokensTxt', at: 'right', x: -6, size: [64, 28], fontSize: 22 }),
      ),
      container(
        { at: 'bottom', size: [96, 26] },
        sprite('ui/progress-track', { size: full }),
        text('', 'label-small', { id: 'timerTxt', size: [86, 25], fontSize: 22 }),
      ),
    ),
    container(
      { id: 'totalTokens', at: 'top right', x: -2, size: [32, 28], hidden: true },
      sprite('ui/badge-red', { size: full }),
      text('1', 'badge', { id: 'totalTokensTxt' }),
    ),
  );

export default [
  scene('Seasonal/Widget/sceneTumblefoldWidget@.object', widget(['#0c3c64', '#2ab89c'], 'Seasonal/Widget/frog', 'Seasonal/Widget/stone')),
  scene('Seasonal/Widget/sceneDiggingDogWidget@.object', widget(['#4c240c', '#b8783c'], 'Seasonal/Widget/dog', 'Seasonal/Widget/cookie')),
  scene(
    'SeasonalWidget/Towers/sceneTowersWidget@.object',
    widget(['#0c3c3c', '#44a03c'], 'SeasonalWidget/Towers/hedgehog', 'SeasonalWidget/Towers/flag'),
  ),
];
