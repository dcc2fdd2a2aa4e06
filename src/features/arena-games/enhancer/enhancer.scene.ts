import {
  column,
  container,
  forever,
  full,
  holder,
  looks,
  on,
  par,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { page } from '../../../framework/look/arena.ts';
import { openingBox } from '../../../framework/look/box.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton } from '../../../framework/look/controls.ts';
import { halo, landscape } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';
import { card, golden } from '../../../framework/look/theme.ts';
import { chests, forge } from './theme.ts';

/** What a chest of this grade holds. It lights up when the fire has made the chest that good. */
const grade = (i: number): SourceNode =>
  container(
    {
      id: `grade_${i + 1}`,
      size: [262, 104],
      upright: { size: [330, 180] },
      state: 'off',
      states: { off: on('lit', to({ alpha: 0 }, 160)), on: on('lit', to({ alpha: 1 }, 160)) },
    },
    card(forge),
    card({ ...golden, light: '#ffc62e' }, { id: 'lit', edge: 'gold', alpha: 0 }),
    container(
      { at: 'left', x: 6, size: [78, 78], upright: { x: 8, size: [110, 110] } },
      sprite(`boxes/${chests[i]}-front`, { size: full }),
      sprite(`boxes/${chests[i]}-lid`, { size: full }),
    ),
    row({ id: 'skus', x: 39, gap: 2, upright: { x: 55 } }),
  );
const sku = container(
  { size: [82, 92], upright: { size: [98, 124] } },
  holder('skuHolder', { at: 'top', size: [54, 54], upright: { size: [76, 76] } }),
  text('', 'label-small', { id: 'skuTxt', at: 'bottom', y: -4, size: ['100%', 30], fontSize: 22, upright: { size: ['100%', 36] } }),
);

const arena = page(
  forge,
  { states: pageArriving('ribbon', 'dragon', 'anvil', 'grades') },
  landscape('EnhancerMiniGame/forge'),
  container(
    {
      size: [1160, 606],
      fit: 0.98,
      narrow: { size: [980, 606], fit: 0.98 },
      upright: { size: [672, '97%'], minSize: [0, 1220], fit: 0.97 },
    },
    container(
      { id: 'ribbon', at: 'top', y: 0, size: [560, 70], upright: { y: 10 } },
      text('enhancer_title', 'title', { id: 'titleTxt', size: full, fontSize: 54 }),
    ),
    column(
      { id: 'grades', at: 'top', y: 82, gap: 12, columns: 4, narrow: { scale: 0.88 }, upright: { columns: 2, y: 100 } },
      chests.map((_, i) => grade(i)),
    ),
    container(
      { upright: { margin: [0, 490, 0, 250] } },
      container(
        { id: 'forge', at: 'bottom', y: -114, size: [900, 330], upright: { y: 0, size: [660, 660], fit: 1 } },
        sprite('EnhancerMiniGame/neck', {
          at: 'bottom left',
          x: 92,
          y: 40,
          size: [120, 200],
          upright: { at: 'top left', x: 42, y: 200, size: [180, 480] },
        }),
        sprite('EnhancerMiniGame/rock', { at: 'bottom', y: 236, size: [1000, 300], upright: { y: 290, size: [1000, 374] } }),
        // Where the neck is short, it looks over the rock.
        sprite('EnhancerMiniGame/paw', { at: 'bottom left', x: 14, y: 52, size: [84, 64], angle: -14, upright: { gone: true } }),
        sprite('EnhancerMiniGame/paw', { at: 'bottom left', x: 200, y: 24, size: [84, 64], angle: -4, upright: { gone: true } }),
        container(
          { at: 'bottom', x: 60, size: [440, 330], pivot: 'bottom', upright: { x: 58, scale: 1.24 } },
          sprite('EnhancerMiniGame/anvil', { id: 'anvil', at: 'bottom', size: [440, 198] }),
          looks(
            {
              id: 'chest',
              at: 'bottom',
              y: -140,
              size: [204, 204], // below the prizes
              states: { better: [to({ scale: 1.2 }, 120), to({ scale: 1 }, 320, 'spring')], still: to({ scale: 1 }) },
            },
            Object.fromEntries(chests.map((look, i) => [`grade ${i + 1}`, openingBox(look, 204, { glow: forge.glow })])),
          ),
          halo(340, forge.glow, {
            id: 'heat',
            at: 'bottom',
            y: -90,
            alpha: 0,
            states: { glows: [to({ alpha: 0.9 }, 200), to({ alpha: 0 }, 500)] },
          }),
        ),
        container(
          {
            id: 'dragon',
            at: 'bottom left',
            x: 20,
            y: -30,
            size: [270, 270],
            upright: { at: 'top left', x: -24, y: -6, size: [310, 310] },
          },
          sprite('EnhancerMiniGame/dragon', {
            id: 'dragonFace',
            size: full,
            state: 'breathes',
            states: {
              breathes: forever(to({ scale: 1.03 }, 1100), to({ scale: 1 }, 1100)),
              blows: [
                par(to({ scale: 1.12 }, 260), to({ angle: -8 }, 260)),
                par(to({ scale: 0.96 }, 120), to({ angle: 10 }, 120)),
                wait(420),
                to({ angle: 0, scale: 1 }, 240, 'spring'),
              ],
            },
          }),
          sprite('EnhancerMiniGame/breath', {
            id: 'breath',
            at: 'right',
            x: 190,
            y: 30,
            size: [260, 180],
            pivot: 'left',
            alpha: 0,
            upright: { x: 160, y: 90 },
            states: {
              blows: [
                wait(330),
                par(to({ alpha: [0, 1] }, 90), to({ scale: [0.2, 1.1] }, 260)),
                to({ scale: 0.94 }, 110),
                to({ scale: 1.06 }, 110),
                to({ alpha: 0 }, 200),
              ],
            },
          }),
        ),
      ),
    ),
    container(
      { at: 'bottom', size: [760, 84], upright: { size: [620, 226] } },
      captionButton('freeBtn', '', {
        at: 'left',
        size: [360, 84],
        textId: 'freeTxt',
        fontSize: 33,
        upright: { at: 'top', size: [460, 92] },
      }),
      container(
        { at: 'right', size: [360, 84], upright: { at: 'bottom', size: [460, 92] } },
        priceButton('buyBtn', { colour: 'blue', size: full, caption: 'enhancer_stronger' }),
      ),
    ),
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: -2, y: 6, size: 54 }),
  ),
);

export default [scene('EnhancerMiniGame/sceneEnhancer@.object', arena), scene('EnhancerMiniGame/sceneSku.object', sku)];
