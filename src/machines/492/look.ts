import { container, looks, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { spinsBelow, total } from '../../machine/look/popups.ts';
import { candleScene, endScene, teaserScene } from './cash-icons.ts';
import { sweets, sweetState } from './sweets.ts';

const bats = [-1, 0, 1];

export const look: Look = (theme, machine) => ({
  scenes: {
    [candleScene]: container(
      {
        ...likeSymbol,
        states: {
          show: [
            sound('win-1', 0.5),
            par(flare(700), burst(95), on('light', to({ alpha: [0, 1] }, 200)), on('value', to({ scale: [0.3, 1.25] }, 320, 'spring'))),
            wait(260),
            to({ alpha: 0 }, 160),
          ],
        },
      },
      halo(230, '#ffb83a', { id: 'light', alpha: 0, blend: 'add' }),
      flash('#ffd86a'),
      sparks,
      text('', 'shout', { id: 'value', size: [140, 64], fontSize: 50 }),
    ),
    [teaserScene]: container(
      { states: { show: wait(520) } },
      cellsOf(machine, (cell) =>
        container(
          {
            id: cell,
            ...likeSymbol,
            alpha: 0,
            states: {
              default: to({ alpha: 0 }),
              static: [
                to({ alpha: 1 }),
                par(
                  ...bats.map((way) =>
                    on(`bat_${way}`, par(to({ y: [20, -86], x: [0, way * 52], scale: [0.3, 1] }, 500), [wait(300), to({ alpha: 0 }, 200)])),
                  ),
                ),
              ],
            },
          },
          bats.map((way) => sprite(`symbols/${theme}-little-bat`, { id: `bat_${way}`, size: [60, 60] })),
        ),
      ),
    ),
    [flyIconScene]: container(
      { states: { turn: to({ angle: [0, 360] }, 620) } },
      halo(130, '#ffb0e0'),
      looks(
        { id: 'sweet' },
        Object.fromEntries(sweets.map((icon) => [sweetState(icon), sprite(`symbols/${pictureOfIcon(machine, icon)}`, { size: [92, 92] })])),
      ),
    ),
    [endScene]: total(theme, 'machine_coin_grab', `${theme}-pumpkin-1-lit`, spinsBelow('txt_freeSpinsCount', 'machine_respins')),
  },
});
