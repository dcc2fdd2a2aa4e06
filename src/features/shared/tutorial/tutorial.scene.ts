import { column, container, full, on, par, raise, row, scene, sound, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { field, floating, glint, halo, rays, veil, withIcon } from '../../../framework/look/parts.ts';
import { card, themes } from '../../../framework/look/theme.ts';

const guide = container(
  { id: 'guide', x: -330, y: 70, size: [380, 360], narrow: { x: -300, scale: 0.85 }, upright: { x: 0, y: -390, scale: 0.8 } },
  halo(620, '#90e8ff', { alpha: 0.45 }),
  sprite('kit/mascot', { size: full, ...floating(10) }),
);

const gift = column(
  { id: 'gift', gap: 0, size: ['own', 'own'] },
  container(
    { id: 'coinsContainer', size: [480, 250] },
    rays(760, '#ffe46a', { alpha: 0.4 }),
    halo(460, '#ffe46a', { alpha: 0.6 }),
    sprite('ui/coins-3', { x: -150, y: 44, size: [190, 150] }),
    sprite('ui/coins-4', { x: 154, y: 44, size: [190, 150] }),
    sprite('ui/coins-5', { size: [320, 250] }),
    glint(84, { x: 96, y: -70 }, 2200),
  ),
  field({ size: [420, 84] }, withIcon('ui/coin', 62, text('', 'amount', { id: 'welcomeTxt', fontSize: 62 })), 'inset'),
);

const burst = (scale: number) =>
  par(on('welcomeBtn', to({ alpha: 0 }, 160)), on('coinsContainer', to({ scale }, 140, 'out'), to({ scale: 1 }, 220, 'spring')));

const welcome = container(
  {
    id: 'steps',
    state: 'step1',
    states: {
      step1: [
        sound('popup-open'),
        par(
          to({ alpha: [0, 1] }, 240),
          on('greeting', to({ scale: [0.6, 1] }, 420, 'spring')),
          on('guide', to({ angle: [-24, 0] }, 700, 'spring')),
        ),
      ],
      step1Out: burst(1.12),
      step1OutNew: burst(1.22),
      hide: to({ alpha: 0 }, 260),
    },
  },
  veil,
  container({ id: 'touchZone' }),
  guide,
  column(
    { id: 'greeting', x: 150, y: 24, gap: 10, size: [620, 'own'], upright: { x: 0, y: 90 } }, // below the button that skips it
    text('ftue_welcome', 'amount', { size: [520, 76], fontSize: 66 }),
    text('ftue_welcome_body', 'body', { size: [580, 68], wrap: true, align: 'middle', fontSize: 27 }),
    gift,
    captionButton('welcomeBtn', 'ftue_collect', { size: [340, 92] }),
  ),
);

const unlocks = ['slot-machine', 'trophy', 'wrapped-gift'].map((name, i) =>
  container(
    { size: [104, 104] },
    halo(170, themes.ocean.glow, { alpha: 0.5 }),
    sprite(`Onboarding/${name}`, { size: full, ...floating(5, 2600, i / 3) }),
    sprite('ui/lock', { at: 'bottom right', x: 8, y: 6, size: [40, 44] }),
  ),
);

const haveFun = container(
  {},
  container(
    {
      id: 'haveFun',
      size: [820, 300],
      fit: 0.96,
      narrow: { fit: 0.74 }, // as wide as the reels
      state: 'show',
      states: {
        show: [
          sound('popup-open'),
          par(to({ alpha: [0, 1] }, 200), to({ y: [60, 0] }, 420, 'spring')),
          wait(3800),
          to({ alpha: 0, y: 40 }, 260),
          raise('step_completed'),
        ],
        hide: to({ alpha: 0, y: 40 }, 200),
      },
    },
    veil,
    card(
      themes.ocean,
      { edge: 'gold', at: 'right', size: [640, 300] },
      column(
        { x: 30, gap: 8, size: [520, 'own'] },
        text('ftue_have_fun', 'amount', { size: [520, 66], fontSize: 60 }),
        text('ftue_unlock', 'body', { size: [500, 62], wrap: true, align: 'middle', fontSize: 24 }),
        row({ gap: 34, size: ['own', 104] }, unlocks),
      ),
    ),
    sprite('kit/mascot', { at: 'left', size: [290, 274], ...floating(8) }),
  ),
);

export default [
  scene('Onboarding/Tutorial/sceneWelcome.object', welcome),
  scene(
    'Onboarding/Tutorial/sceneSkip.object',
    container(
      { id: 'skip', at: 'top right', x: -12, y: 8, safe: true, size: [190, 52] },
      captionButton('skipTutorialBtn', 'ftue_skip', { colour: 'blue', size: full, fontSize: 22 }),
    ),
  ),
  scene(
    'Onboarding/Tutorial/scenePushAnswers.object',
    row(
      { y: 190, gap: 24, size: ['own', 88] },
      captionButton('pushNoBtn', 'ftue_push_no', { colour: 'blue', size: [240, 80] }),
      captionButton('pushYesBtn', 'ftue_push_yes', { size: [300, 80] }),
    ),
  ),
  scene('Onboarding/Tutorial/UnlockFeatures/sceneHaveFun.object', haveFun),
];
