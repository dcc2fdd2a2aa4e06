import {
  button,
  container,
  full,
  holder,
  type Look,
  looks,
  progress,
  scene,
  sprite,
  text,
  visible,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { golden } from '../../../framework/look/theme.ts';

const disc = ({ dark, light }: { readonly dark: string; readonly light: string }) =>
  container({}, sprite('kit/disc', { size: full, tint: dark }), sprite('kit/disc-light', { size: full, tint: light }));
const bricks = { dark: '#54200c', light: '#e88a2c' };
const onRim: Look = { at: 'top', y: 74, size: [110, 30] };

/** A tile like its neighbours in the panel: a logo on a disc, what can be done on its rim, and below that the timer. */
const widget = container(
  { id: 'fakeId', size: [116, 132] },
  container(
    { id: 'widgetContainer', size: full },
    container({ id: 'tooltip', at: 'top', y: 20, size: [96, 60], acceptTouch: false }),
    button(
      'widgetBtn',
      { size: full },
      container(
        { at: 'top', y: 2, size: [96, 96] },
        looks({ id: 'bgStates', margin: 2 }, { FREEMIUM: disc(bricks), PREMIUM: disc(golden) }),
        holder('bgHolder', {}),
        sprite('kit/ring', { size: full }),
      ),
      container(
        { id: 'itemCollect', at: 'top', y: 0, size: [100, 26] },
        Array.from({ length: 5 }, (_, i) =>
          holder(`collectedItemHolder_${i}`, { x: (i - 2) * 20, y: Math.abs(i - 2) * 5, size: [22, 22] }),
        ),
      ),
      container(
        { id: 'progressStates', ...onRim, state: 'shown', states: showingOnly({ shown: ['bar'], hidden: [] }) },
        container(
          { id: 'bar' },
          sprite('ui/progress-track', { size: full }),
          progress('progressBar', 'ui/progress-green', { size: full, margin: 3 }),
        ),
      ),
      container(
        {
          id: 'balanceStates',
          size: full,
          state: 'shown',
          states: { shown: visible('balanceContainer'), hidden: visible('balanceContainer', false) },
        },
        container({ id: 'frameContainer', at: 'top', y: 2, size: [96, 96] }),
        holder('logoContainer', { at: 'top', y: 14, size: [66, 66] }),
        container({ id: 'balanceContainer', ...onRim }, text('', 'label-small', { id: 'balanceTxt', size: full })),
      ),
      sprite('ui/lock', { id: 'lockedContainer', at: 'top left', x: 4, y: 44, size: [40, 40], hidden: true }),
      container(
        { id: 'timerStates', at: 'bottom', size: [96, 26] },
        sprite('ui/progress-track', { id: 'timerBgStates', size: full }),
        text('', 'label-small', { id: 'timer', size: [86, 25] }),
      ),
    ),
    container(
      {
        id: 'actionBtnView',
        ...onRim,
        size: [112, 38],
        y: 67,
        state: 'none',
        states: showingOnly({ none: [], play: ['playBtn'], turnOn: ['turnOnBtn'] }),
      },
      captionButton('playBtn', 'hallOfFame_play', { size: full, fontSize: 20 }),
      captionButton('turnOnBtn', 'hallOfFame_turnOn', { colour: 'blue', size: full, fontSize: 19 }),
    ),
    container(
      { id: 'redDotIndication', at: 'top right', x: -4, size: [30, 28] },
      sprite('ui/badge-red', { size: full }),
      text('1', 'badge', { id: 'redDotAmount' }),
    ),
  ),
);

export default scene('HallOfFame/SmashAheadWidget/sceneSmashAheadWidget@.object', widget);
