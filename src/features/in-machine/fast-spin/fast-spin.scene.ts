/*
 * Draws the fast spin button and the popup that explains it. The button holds two looks, a purple
 * bolt for off and a glowing green one for on, which the states of `fastLook` switch. The popup
 * shows the same lit bolt, rocking from side to side without end.
 */
import { button, container, forever, full, looks, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { glint, halo } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';

/**
 * The plate and the bolt are sized by what holds them, so one drawing serves the small button and
 * the popup, where 58% of 170 makes a bolt of about 99.
 */
const bolt = (colour: string, tint = '#ffffff') =>
  container({}, sprite(`ui/round-${colour}`, { size: full }), sprite('ui/icon-bolt', { size: ['58%', '58%'], tint }));
const lit = bolt('green', '#fff08a');

export default [
  scene(
    'FastSpin/sceneButton.object',
    container(
      {},
      button('fastBtn', { size: full }, looks({ id: 'fastLook' }, { off: bolt('purple'), on: container({}, halo(110, '#fff08a'), lit) })),
    ),
  ),
  scene(
    'FastSpin/scenePopup@.object',
    present(
      { size: [600, 440], title: 'fast_spin_title', close: 'closeBtn' },
      halo(300, '#fff08a', { y: -76 }),
      container(
        { y: -76, size: [170, 170], states: { hum: forever(to({ angle: -5 }, 260), to({ angle: 5 }, 260)) }, state: 'hum' },
        lit,
        glint(60, { x: 56, y: -56 }, 1800),
      ),
      text('fast_spin_text', 'body', { y: 72, size: ['94%', 104], wrap: true, fontSize: 24 }),
      captionButton('onBtn', 'fast_spin_on', { at: 'bottom', y: 56, size: [300, 84] }),
    ),
  ),
];
