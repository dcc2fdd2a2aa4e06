import {
  column,
  container,
  forever,
  full,
  looks,
  par,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../../../framework/look/buttons.ts';
import { glint, halo, rays } from '../../../../framework/look/parts.ts';
import { card, themes } from '../../../../framework/look/theme.ts';

const pool = (name: string): SourceNode =>
  container(
    { size: [236, 58] },
    sprite(`Jackpot/plate-${name}`, { size: full }),
    sprite(`Jackpot/emblem-${name}`, { at: 'left', x: -10, size: [64, 64] }),
    text('', 'number', { id: `${name}Txt`, size: full, margin: [58, 4, 12, 6], fontSize: 28 }),
  );

/** As long as its machines are wide; upright as high. */
const item = container(
  { size: ['own', 484], upright: { size: [688, 'own'] } },
  card({ ...themes.royal, dark: '#0c1658' }, { edge: 'gold', size: full }),
  container(
    { at: 'bottom', size: ['own', 'own'], margin: [16, 92, 16, 14] },
    row({ id: 'machineIcons', gap: 8, size: ['own', 'own'], columns: 2, scale: 0.79, upright: { flow: 'down', columns: 4, scale: 0.93 } }),
  ),
  container(
    { id: 'header', at: 'top', y: 4, size: [410, 86] },
    sprite('Jackpot/crown', {
      at: 'left',
      x: 6,
      y: -6,
      size: [92, 76],
      states: { beat: forever(wait(2800), to({ scale: 1.12 }, 160), to({ scale: 1 }, 240, 'spring')) },
      state: 'beat',
    }),
    column(
      { x: 24, size: ['own', 'own'], gap: 0 },
      text('royal_title', 'label', { size: [230, 32], fontSize: 26 }),
      text('', 'amount', { id: 'prizePoolTxt', size: [230, 42], fontSize: 36 }),
    ),
    roundButton('infoBtn', 'info', { colour: 'blue', size: 46, at: 'right', x: -10 }),
  ),
);

const eligibility = container(
  {
    size: [640, 640],
    fit: 0.96,
    states: {
      show: [par(to({ alpha: [0, 1] }, 140), to({ scaleY: [0.1, 1] }, 520, 'spring'))],
      hide: par(to({ scaleY: 0.1 }, 220, 'in'), to({ alpha: 0 }, 220)),
    },
    pivot: 'top',
  },
  rays(1100, '#ffe9a0', { alpha: 0.35 }),
  sprite('RoyalCommunalJackpot/banner', { size: full }),
  halo(300, '#ffe25a', { at: 'top', y: -20, alpha: 0.7 }),
  sprite('Jackpot/crown', { at: 'top', y: -6, size: [150, 124] }),
  glint(50, { at: 'top', x: 46, y: 8 }, 2600),
  text('royal_title', 'title', { at: 'top', y: 118, size: [500, 62] }),
  text('', 'body', { id: 'bodyTxt', at: 'top', y: 184, size: [480, 84], wrap: true }),
  container({ at: 'top', y: 282, flow: 'down', columns: 2, gap: 14, size: ['own', 'own'] }, ['super', 'grand', 'major', 'minor'].map(pool)),
  text('', 'small', { id: 'winnerTxt', at: 'top', y: 418, size: [460, 26] }),
  looks(
    { id: 'buttons', at: 'bottom', y: -100, size: [280, 84] },
    { raise: captionButton('raiseBtn', 'royal_raise', { size: [270, 80] }), ok: captionButton('okBtn', 'royal_ok', { size: [270, 80] }) },
  ),
  closeButton('closeBtn', { x: 6, y: 36, size: 60 }),
);

export default [
  scene('RoyalCommunalJackpot/Panel/sceneItem@.object', item),
  scene('RoyalCommunalJackpot/Popups/sceneEligibility@.object', eligibility),
];
