import { type Child, container, full, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { likeSymbol, pictureOfIcon, spark } from '../look/parts.ts';
import { scenes } from './field-respins.ts';
import { respinPlaque } from './respin-counter.look.ts';

const show = [sound('coin'), to({ scale: [1.5, 1], alpha: [0, 1] }, 300, 'spring')];

const banner = (...children: Child[]) =>
  container(
    { states: { show: [sound('win-3'), to({ scale: [0.3, 1], alpha: [0, 1] }, 400, 'spring'), wait(800)], hide: to({ alpha: 0 }, 200) } },
    rays(900, '#ffe46a', { alpha: 0.8 }),
    children,
  );

export const fieldRespins: KitLook<'fieldRespins'> = ({ additionalSpinIcon }, theme, machine) => {
  const wild = (...more: Child[]) =>
    container(
      { states: { show } },
      sprite(`${theme}/panel`, { size: full }),
      container(likeSymbol, halo(190, '#ffe46a'), sprite(`symbols/${theme}-wild`), more),
    );
  return {
    around: {
      reels: respinPlaque,
    },
    scenes: {
      [scenes.respin]: banner(text('machine_respins', 'shout', { size: [660, 170], fontSize: 140 })),
      [scenes.additionalSpin]: banner(
        text('', 'shout', { id: 'txt_freeSpins', y: -60, size: [400, 190], fontSize: 170 }),
        text('machine_free_spins', 'shout', { y: 80, size: [600, 90], fontSize: 76 }),
      ),
      [scenes.lockReel]: container(
        { states: { show: [show, wait(400)] } },
        sprite('ui/reel-light', { size: full }),
        sprite('ui/lock', { at: 'bottom right', size: [52, 52] }),
      ),
      [scenes.stickyWild]: wild(),
      [scenes.multiplier]: wild(text('', 'shout', { id: 'value', at: 'bottom right', size: [76, 56], fontSize: 48 })),
      [scenes.featureIcon]: spark('#ffe46a', sprite(`symbols/${pictureOfIcon(machine, additionalSpinIcon)}`)),
    },
  };
};
