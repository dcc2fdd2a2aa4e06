import { repeat, scene, speaker, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { halo } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';
import { jackpotPopupPath, jackpotPopupTag, jackpots } from './jackpot-names.ts';

/** The greater the jackpot, the more gold. */
const grounds = ['pink', 'purple', 'teal', 'teal'] as const;
const lights = ['#ffe46a', '#ff9ac8', '#c89aff', '#8affe0'];

export default jackpots.map((name, jackpot) =>
  scene(
    jackpotPopupPath(jackpot),
    present(
      { size: [680, 460], title: `match_won_${name}`, ground: grounds[jackpot]! },
      speaker('sound_bg', 'big-win'),
      jackpot < 2 && coinShower(30),
      halo(460, lights[jackpot]!, { at: 'top', y: -130 }),
      sprite(`${jackpotPopupTag}/${name}`, {
        at: 'top',
        y: -6,
        size: [190, 190],
        states: {
          shine: repeat(3, to({ scale: 1.14, brightness: 1.25 }, 160), to({ scale: 1, brightness: 1 }, 220)),
        },
        state: 'shine',
      }),
      sprite('ui/inset', { y: 76, size: [560, 118] }),
      text('', 'amount', { id: 'txt_totalWin', y: 76, size: [520, 100], fontSize: 88 }),
      captionButton('btn_close', 'kit_collect', { at: 'bottom', y: 58, size: [280, 84] }),
    ),
  ),
);
