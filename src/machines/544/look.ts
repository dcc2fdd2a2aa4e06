import { button, container, full, looks, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { placeOf, pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { greysOut, type Look, onlyWithRoom, showsAndHides, small } from '../../machine/look/parts.ts';
import { hint, mainButton, present } from '../../machine/look/popups.ts';
import { festiveStage } from '../../machine/look/world.ts';
import { badgeScene, introScene } from './badges.ts';
import { featureModes } from './modes.ts';
import { errorTooltip, modesButton, selectionScene, transitionScene } from './selection-screen.ts';

const lights = ['#a8d8ff', '#d8a0ff', '#9affd8'];

/** Two stand above the third, so that a phone shows them large. */
const uprightPlaces = [{ x: -158, y: -62 }, { x: 158, y: -62 }, { x: 0, y: 374 }]; // prettier-ignore

const charm = (theme: string, index: number): SourceNode => {
  const { picture } = featureModes[index]!;
  return button(
    `item_${index}`,
    {
      size: [276, 390],
      ...placeOf(index, featureModes.length, 300),
      upright: { ...uprightPlaces[index], scale: 1.08 },
      states: { active: on('light', to({ alpha: 1 }, 240)), default: on('light', to({ alpha: 0 }, 160)) },
    },
    sprite(`${theme}/panel`, { size: full }),
    container(
      { id: 'light', size: full, alpha: 0 },
      glowingFrame('#ffe46a', { margin: -10 }),
      rays(420, lights[index]!, { y: -104, turnMs: 9000 }),
    ),
    halo(260, lights[index]!, { y: -104, alpha: 0.7 }),
    sprite(`${theme}/${picture}`, { y: -108, size: [140, 140] }),
    text(`machine_charm_${index}`, 'title', { y: -14, size: [240, 44], fontSize: 34 }),
    text('', 'shout', { id: 'value', y: 44, size: [200, 80], fontSize: 74 }),
    text('', 'amount', { id: 'multiplier', x: 84, y: 30, size: [80, 46], fontSize: 42 }),
    text('machine_free_spins', 'caption', { y: 94, size: [230, 26], fontSize: 22 }),
    text(`machine_charm_hint_${index}`, 'body', { at: 'bottom', y: -16, size: [236, 56], wrap: true, fontSize: 21 }),
  );
};

const pictures = (theme: string, size: readonly [number, number]) =>
  Object.fromEntries(featureModes.map(({ picture }, index) => [`mode_${index}`, sprite(`${theme}/${picture}`, { size })]));

export const look: Look = (theme) => ({
  around: {
    left: button(
      modesButton,
      { size: [168, 132], narrow: small, upright: { size: [168, 104] }, states: greysOut() },
      sprite(`${theme}/panel`, { size: full }),
      looks(
        { id: 'mode', at: 'left', x: 12, size: [76, 76], narrow: { at: 'top', x: 0, y: 6 }, upright: { at: 'left', x: 12, y: -8 } },
        { default: container({}), ...pictures(theme, [76, 76]) },
      ),
      text('', 'shout', {
        id: 'value',
        at: 'right',
        x: -10,
        y: -14,
        size: [70, 58],
        fontSize: 50,
        narrow: { at: 'bottom', x: 0, y: 0 },
        upright: { at: 'right', x: -10, y: -14 },
      }),
      text('', 'amount', {
        id: 'multiplier',
        at: 'right',
        x: -14,
        y: 24,
        size: [62, 30],
        fontSize: 28,
        ...onlyWithRoom,
        upright: { y: 12 },
      }),
      text('machine_free_spins', 'caption', { at: 'bottom', y: -9, size: [150, 20], fontSize: 17, ...onlyWithRoom, upright: {} }),
    ),
    reels: container(
      {
        id: errorTooltip,
        size: [560, 90],
        hidden: true,
        states: {
          show: [to({ visible: true }), to({ alpha: [0, 1], scale: [0.8, 1] }, 240, 'spring')],
          hide: [to({ alpha: 0 }, 180), to({ visible: false })],
        },
      },
      sprite('ui/panel-purple', { size: full }),
      text('machine_charm_error', 'title', { size: ['92%', 50], fontSize: 30 }),
    ),
  },
  scenes: {
    [selectionScene]: pickScene(
      'machine_choose_charm',
      festiveStage(theme),
      featureModes.map((_, index) => charm(theme, index)),
      roundButton('btn_close', 'close', {
        colour: 'red',
        size: 64,
        x: 560,
        y: -290,
        upright: { x: 300, y: -390 },
        narrow: { x: 430 },
        states: showsAndHides,
      }),
    ),
    [transitionScene]: container(
      {
        states: {
          show: [
            sound('popup-open'),
            par(to({ alpha: [0, 1] }, 160), on('charm', to({ scale: [0.2, 1], angle: [-60, 0] }, 520, 'spring'))),
            wait(900),
          ],
          hide: to({ alpha: 0 }, 220, 'in'),
        },
      },
      festiveStage(theme),
      container(
        { id: 'charm' },
        halo(620, '#fff0b0'),
        looks(
          { id: 'mode', y: -40, size: [260, 260] },
          Object.fromEntries(
            featureModes.map(({ picture }, index) => [
              `mode_${index}`,
              container(
                { size: full },
                sprite(`${theme}/${picture}`, { size: full }),
                text(`machine_charm_${index}`, 'shout', { at: 'bottom', y: 110, size: [620, 100], fontSize: 84 }),
              ),
            ]),
          ),
        ),
        text('machine_charm_now', 'title', { y: 234, size: [460, 50], fontSize: 38 }),
      ),
    ),
    [introScene]: present(
      theme,
      'machine_hunt',
      mainButton('btn_start'),
      ['prowling', 'prey'].map((symbol, i) =>
        sprite(`symbols/${theme}-${symbol}`, { x: 300 * i - 150, y: -50, scale: 1.5, angle: 20 * i - 10 }),
      ),
      hint('machine_hunt_hint'),
    ),
    [badgeScene]: container(
      { states: { show: [sound('coin'), par(to({ scale: [0.4, 1] }, 260, 'spring'), flare(420), burst(90))] } },
      glowingFrame('#ffe46a', { margin: -2 }),
      flash(),
      container(
        { at: 'top right', x: 2, y: -2, size: [52, 52] },
        sprite('ui/round-red', { size: full }),
        text('', 'number', { id: 'value', size: full, fontSize: 30 }),
      ),
      sparks,
    ),
  },
});
