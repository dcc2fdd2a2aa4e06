/*
 * Lays out the lighthouse game as three scenes: the main screen, the reward popup and a bare slot
 * for one reward item. The main screen has a ring of prizes round a lamp, a beam with the states
 * `rest`, `turns` and `found`, and a countdown that raises `countdownEnd` after its last number.
 * Prize icons, captions and the reward text start empty and are reached by their ids. The beam
 * lies off-centre in a container of no size, so turning that container swings the beam round the
 * lamp instead of spinning it on itself.
 */
import {
  container,
  forever,
  full,
  on,
  raise,
  row,
  scene,
  sound,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { confetti } from '../../framework/look/particles.ts';
import { floating, halo, rays } from '../../framework/look/parts.ts';
import { present } from '../../framework/look/popups.ts';
import { externalGameName, prizeCount } from './server.ts';

/**
 * Sprites, sounds and scene names share these prefixes: the porthole, for one, is
 * `Lighthouse/MainScene/porthole`.
 */
const main = `${externalGameName}/MainScene`;
const reward = `${externalGameName}/Reward`;

/** Round the lamp, the first one above it. */
const prize = (i: number): SourceNode => {
  // Places run clockwise from the top. With eight prizes, place 0 has angle 0 and lies at (0,
  // -252), and place 2 has a quarter turn and lies at (284, 0). The place in the ring must match
  // the index in the server's list of rewards.
  const angle = (2 * Math.PI * i) / prizeCount;
  // The last argument of `floating` differs from prize to prize, 2600 for the first and 3790 for
  // the eighth, so that they don't bob in step.
  return container(
    { x: 284 * Math.sin(angle), y: -252 * Math.cos(angle), size: [150, 130], ...floating(5, 2600 + 170 * i) },
    sprite(`${main}/porthole`, { y: -16, scale: 0.9 }),
    container({ id: `icon_${i}`, y: -16, size: [66, 66] }),
    text('', 'amount', { id: `caption_${i}`, at: 'top', y: 110, size: [190, 58], align: 'top', wrap: true, fontSize: 25 }),
  );
};

/**
 * One beat of the countdown, for the text `count_${i}`. The text is hidden at first, so it is made
 * visible before it fades in. Its steps add up to 260 + 360 + 120 = 740, and it ends at alpha 0,
 * which leaves the place free for the next number.
 */
const number = (i: number) => [
  sound('button'),
  on(`count_${i}`, to({ visible: true }), to({ alpha: [0, 1], scale: [2, 1] }, 260), wait(360), to({ alpha: 0 }, 120)),
];

/**
 * The two world sprites swap `gone` between the layouts, so exactly one of them is there in either
 * orientation.
 */
export default [
  scene(
    `${main}/scene${externalGameName}MainScreen@.object`,
    container(
      {},
      sprite(`${main}/world`, { fit: 'cover', upright: { gone: true } }),
      sprite(`${main}/world-upright`, { fit: 'cover', gone: true, upright: { gone: false } }),
      speaker('sound_bg', `${main}/music`, { loop: true, category: 'music' }),
      container(
        { size: [1240, 700], fit: 1, upright: { size: [720, 1260] } },
        container(
          { x: -210, y: 2, upright: { x: 0, y: -40 }, size: [740, 680] },
          sprite(`${main}/rock`, { y: 520 }),
          sprite(`${main}/tower`, { y: 61, scale: 1.05 }),
          container(
            {
              id: 'light',
              size: [0, 0],
              acceptTouch: false,
              states: {
                rest: on('beam', to({ alpha: 0.85 }, 120)),
                turns: [on('beam', to({ alpha: 0.85 }, 160)), forever(to({ angle: [0, 360] }, 1100, 'linear'))],
                found: [sound(`${main}/horn`), on('beam', to({ alpha: 1, scaleX: 1.35 }, 200, 'spring'))],
              },
            },
            sprite(`${main}/beam`, { id: 'beam', y: -150, size: [170, 300], alpha: 0.35, blend: 'add' }),
          ),
          halo(190, '#fff6a0', { acceptTouch: false }),
          container(
            { id: 'prizes' },
            Array.from({ length: prizeCount }, (_, i) => prize(i)),
          ),
          container(
            {
              id: 'countdown',
              acceptTouch: false,
              states: { run: [number(3), number(2), number(1), raise('countdownEnd')], default: wait(0) },
            },
            [3, 2, 1].map((i) => text(String(i), 'shout', { id: `count_${i}`, hidden: true, size: [300, 260], fontSize: 230 })),
          ),
        ),
        container(
          { x: 400, size: [420, 560], upright: { x: 0, y: 470, size: [700, 300] } },
          text('lighthouse_title', 'shout', {
            at: 'top',
            y: 30,
            size: [430, 170],
            wrap: true,
            fontSize: 66,
            upright: { at: 'top', y: -930, size: [700, 90] },
          }),
          text('lighthouse_hint', 'label', { y: -20, size: [400, 90], wrap: true, fontSize: 28, upright: { y: -50, size: [660, 50] } }),
          captionButton('btn_spin', 'lighthouse_spin', { y: 90, size: [320, 104], upright: { x: -170, y: 50 } }),
          captionButton('btn_stop', 'lighthouse_stop', { y: 212, size: [320, 104], colour: 'red', upright: { x: 170, y: 50 } }),
        ),
      ),
    ),
  ),
  scene(
    `${reward}/scene${externalGameName}Reward@.object`,
    present(
      { size: [660, 440], title: 'lighthouse_found', ground: 'teal' },
      confetti({ y: -160 }),
      rays(620, '#fff6a0', { alpha: 0.45, y: -30 }),
      sprite(`${reward}/shore`, { at: 'bottom', y: 13 }),
      sprite('ui/chest-open', { x: -204, y: 40, size: [190, 190], angle: -8 }),
      row({ id: 'rewards', x: 94, y: -76, gap: 20, size: ['own', 'own'], scale: 1.2 }),
      text('', 'amount', { id: 'txt_reward', x: 94, y: 42, size: [350, 62], fontSize: 50 }),
      captionButton('btn_collect', 'kit_collect', { at: 'bottom', y: 58, size: [280, 84] }),
    ),
  ),
  scene(`${reward}/sceneItem.object`, container({ size: [150, 150] }, container({ id: 'icon', size: full }))),
];
