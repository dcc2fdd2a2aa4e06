import { button, container, full, looks, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import { coinGrabIntro } from '../../machine/kit/coin-grab.look.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, plaque, small } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present, total } from '../../machine/look/popups.ts';
import { endScene, startSceneOf } from './coin-grab.ts';
import { pin } from './fly-coins.ts';
import { infoTip, mapButton } from './map-bonus.ts';

export const look: Look = (theme) => ({
  around: {
    inside: {
      meter_hike: container(
        {
          id: pin,
          at: 'top right',
          x: 4,
          y: -38,
          size: [50, 50],
          upright: { x: 2, y: -2, size: [42, 42] }, // the win box lies above it
          states: { colect: [sound('coin'), par(flare(360), to({ scale: [1.6, 1], angle: [-20, 0] }, 300, 'spring'))] },
        },
        flash('#8ad0ff'),
        sprite(`${theme}/pin`, { size: full }),
      ),
    },
    right: [
      container(
        { size: [168, 150], narrow: small },
        button(
          mapButton,
          { size: full, states: { enabled: to({ brightness: 1 }, 120), disabled: to({ brightness: 0.7 }, 120) } },
          sprite(`${theme}/panel`, { size: full }),
          halo(150, '#ffd07a', { alpha: 0.6 }),
          sprite(`${theme}/map`, { y: -12, size: [112, 112], narrow: { y: 0, size: [84, 84] } }),
          text('machine_summit_map', 'label', { at: 'bottom', y: -8, size: [146, 30], fontSize: 25, ...onlyWithRoom }),
        ),
        roundButton('i_button', 'info', { at: 'top right', x: 8, y: -8, size: 46 }),
      ),
    ],
    // Left of what the coins have come to.
    reels: {
      ...plaque(
        'respin_indicator',
        190,
        'ui/meter-red',
        container(
          {
            id: 'respin_explosion',
            states: [{ show: flare(420) }, { salute: [sound('scatter-3'), burst(130, 700)] }],
          },
          flash(),
          sparks,
        ),
        looks(
          { id: 'respin_txt', at: 'left', x: 14, size: [116, 32] },
          {
            one_respin: text('machine_respin', 'label', { size: full, fontSize: 25 }),
            many_respins: text('machine_respins', 'label', { size: full, fontSize: 25 }),
          },
        ),
        text('', 'amount', { id: 'txt_respins_count', at: 'right', x: -12, size: [44, 42], fontSize: 38 }),
      ),
      x: -252,
      upright: { x: -242, y: 35, size: [180, 37] },
    },
  },
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${theme}-compass`, '#8ad0ff'),
    [startSceneOf(false)]: coinGrabIntro(theme),
    [startSceneOf(true)]: present(
      theme,
      'machine_summit_super',
      mainButton('btn_start'),
      pair('coin', { x: 190, y: -60 }),
      sprite(`${theme}/map`, { size: [210, 210], y: -70 }),
      line('machine_coins_stay', { at: 'bottom', y: -66, fontSize: 40 }),
      hint('machine_summit_super_hint'),
    ),
    [endScene]: total(
      theme,
      'machine_coin_grab',
      'coin',
      looks(
        { id: 'kind', at: 'bottom', y: -56, size: ['100%', 40] },
        { regular: container({}), super: text('machine_summit_super', 'title', { size: full, fontSize: 32 }) },
      ),
    ),
    [infoTip]: container(
      {
        size: [480, 130],
        states: { show: [to({ alpha: [0, 1] }, 160), wait(3200)], hide: to({ alpha: 0 }, 200) },
      },
      sprite(`${theme}/panel`, { size: full }),
      text('machine_summit_tip', 'body', { size: full, margin: [24, 14, 24, 14], wrap: true, fontSize: 26 }),
    ),
  },
});
