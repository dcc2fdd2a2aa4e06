import { SILVER } from '../../../../assets/draw/letters.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { at, type Stop } from '../../../../assets/draw/svg.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { type BoxPieces, chestPieces } from '../../../framework/look/boxes.art.ts';

const pearl: readonly Stop[] = ['#ffffff', '#ffd8f0', '#b890dc'];
const chests: Readonly<Record<string, BoxPieces>> = {
  wood: chestPieces(['#d9823a', '#a44d18', '#5e230b']),
  silver: chestPieces(['#6a9ad8', '#33589c', '#182c5c'], SILVER),
  gold: chestPieces(['#ff6a7c', '#d0203c', '#700818']),
  pearl: chestPieces(['#58dcd0', '#1a90a4', '#0a4868'], pearl),
};
const closed = ({ front, lid }: BoxPieces) => front() + lid();
const opening = (name: string) => drawEach({ ...chests[name]! }, `${name}-`, (draw) => drawing(256, 256, draw));

export default [
  art('Clans/Chests', {
    pictures: {
      ...Object.fromEntries(
        Object.entries(chests).flatMap(([name, pieces]) => [
          [name, symbolDrawing(180, () => closed(pieces))],
          [`${name}-locked`, symbolDrawing(180, () => closed(pieces) + at(150, 150, 0.4, noto('locked')))],
        ]),
      ),
      // They open when the week is over. The others look like boxes that all features share.
      ...opening('gold'),
      ...opening('pearl'),
      together: icon('handshake', 96),
    },
  }),
  art('clan_reward_page', {}),
  art('clan_chest_collect_offer_popup', {}),
  art('clan_chest_cycle_finish_popup', {}),
  art('clan_chest_reached_popup', {}),
];
