import { container, sprite, text, to } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import type { Look } from '../../machine/look/parts.ts';
import { line, mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';

export const look: Look = (theme) => ({
  scenes: {
    [flyIconScene]: flyingIcon(`${theme}/token`, '#ff9ae8'),
    /** The golden record tells by how much the series multiplies its wins. */
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      line('machine_you_won'),
      spinsOnLeft({ y: 92 }),
      container(
        {
          id: 'fs_gold_icon',
          x: 150,
          y: 10,
          states: { win: to({ scale: [0.4, 1] }, 460, 'spring') },
        },
        rays(380, '#ffe46a', { turnMs: 8000 }),
        sprite(`${theme}/record`, { size: [236, 236] }),
        text('', 'shout', { id: 'txt_times', size: [180, 110], fontSize: 96 }),
      ),
    ),
  },
});
