/*
 * Shows a player's chip count for one machine in a slot beside the reels and opens the table on a
 * tap. A server read sets count, bar and state together, at the start and whenever a minigame
 * ends. A chip event instead plays the fall first and then moves count and bar. Both paths write
 * the same two variables, which the caption is made from.
 */
import { totalNumberOfChips } from '../../bonus/chips/api.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { pulse } from '../../framework/motion/motion.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { build, button, label, progress, sceneView, states } from '../../framework/views/view.ts';
import { Machines, MachineRightSlot } from '../../machine/api.ts';
import type { Host } from '../../runtime/host.ts';
import { move, par, play } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { Baccarat, CasinoBonus, type CasinoIdentifier, SicBoBonus } from './api.ts';
import { readCasinoBonusData } from './data.ts';

const Tray = sceneView('CasinoTray/sceneTray.object', {
  open: button('casinoBtn'),
  tray: states('tray', 'filling', 'ready'),
  chip: states('newChip', 'hidden', 'falls'),
  progress: progress('chipsProgress'),
  chips: label('chipsTxt'),
});

/** Beside the reels: how many chips the machine has brought, and the way to their table. */
export function chipTray(host: Host, { gameId }: CasinoIdentifier, open: () => Promise<void>): void {
  const show = async (me: Host, into: SceneNode) => {
    const view = await build(me, Tray, into);
    let [chips, size] = [0, 1];
    // Reads the tray state, so the state has to be set before this runs.
    const write = () => {
      view.chips.text = view.tray.state === 'ready' ? words(me, 'casino_play') : `${chips}/${size}`;
    };
    const refresh = async () => {
      // A failed read leaves the last shown count, bar and state in place.
      const data = await me.attempt(readCasinoBonusData(me, gameId));
      if (!data) return;
      // A scale size of 0 becomes 1, which keeps the division for the bar finite.
      [chips, size] = [totalNumberOfChips(data.chipsDtoModel), data.casinoBonusBlConfigModel.chipsScale.size || 1];
      // With 3 chips of 5 and no guid the tray is filling, the bar stands at 0.6 and the caption
      // reads 3/5. With a guid the same chips give ready, and the caption turns into the play
      // words.
      view.tray.state = data.casinoBonusBlInfoModel.guid || chips >= size ? 'ready' : 'filling'; // a full bar may be a choice of tables
      view.progress.value = chips / size;
      write();
    };
    me.on(view.open.tapped, open);
    me.on(Machines.moduleMinigame, ({ isActive }) => !isActive && refresh());
    // The three events share one handler. It leaves the tray state alone, so a tray that was
    // filling still shows numbers, such as 5/5, until the next refresh.
    for (const { autoShowStart } of [CasinoBonus, SicBoBonus, Baccarat])
      me.on(autoShowStart, async (model) => {
        await me.animate(play(view.chip, 'falls'));
        [chips, size] = [totalNumberOfChips(model.chips), model.config.chipsScale.size || 1];
        write();
        await me.animate(par(move(view.progress, { value: chips / size }, 500), pulse(view.chips)));
        view.chip.state = 'hidden';
      });
    // Comes after the subscriptions, so an event that arrives during this first read is still
    // heard.
    await refresh();
  };
  fill(MachineRightSlot, show, 3)(host);
}
