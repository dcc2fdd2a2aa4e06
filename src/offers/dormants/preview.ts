/*
 * Fills the lobby window with the time left and a button to play. It reads the info that
 * loadDormantInfo has stored, and without any it has no machines to offer.
 */
import type { SceneNode } from '../../engine/nodes/node.ts';
import { type FeaturePreview } from '../../features/shared/lobby-feature-preview/api.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { build, button, counted, sceneView } from '../../framework/views/view.ts';
import { games, Lobby } from '../../lobby/api.ts';
import type { Host } from '../../runtime/host.ts';
import { dormantInfo } from './server.ts';

const LobbyPreview = sceneView('DormantUser/LobbyPreview/sceneLobbyPreview.object', { ...timerParts, play: counted(button('previewBtn')) });

/** Between the machines, for as long as the player is welcomed: it leads to the first open one of those that wait for them. */
export const dormantPreview: FeaturePreview = {
  type: 'DORMANT_MANAGEMENT',
  async show(host: Host, into: SceneNode) {
    const info = host.get(dormantInfo).value;
    const view = await build(host, LobbyPreview, into);
    // A function, so that the tap asks the lobby again which machine is open, rather than using
    // the answer from when the window was built.
    const machineToPlay = () => host.get(games).firstOpen(info?.machines.map(({ machineId }) => machineId) ?? []);
    showTimer(host, view, info?.endTs ?? 0);
    view.play.visible = machineToPlay() !== undefined;
    host.on(view.play.tapped, () => {
      // Nothing is launched if no machine is open by the time of the tap.
      const machineId = machineToPlay();
      return machineId !== undefined && host.ask(Lobby.launch, { machineId });
    });
  },
};
