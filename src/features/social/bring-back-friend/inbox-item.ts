import type { SceneNode } from '../../../engine/nodes/node.ts';
import { offer, outlet } from '../../../framework/screen/outlets.ts';
import { build, button, counted, holder, label, progress, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { words } from '../../../runtime/words.ts';
import { openFacade } from './facade.ts';
import { noProgress } from './model.ts';
import { resetStates, states, userProgress, userStatus } from './state.ts';

const Item = sceneView('BringBackFriend/Item/sceneItem.object', {
  open: counted(button('bringBackBtn')),
  title: label('bringBackTxt'),
  progress: holder('inviteeProgressHolder'),
});
/** On that item: how far somebody who has come back is. */
export const InviteeProgressOutlet = outlet('bringBackFriendInviteeProgress');

export async function inboxItem(host: Host, into: SceneNode): Promise<void> {
  resetStates(host); // the player may have played on since they last saw it
  const status = await host.attempt(userStatus(host));
  if (!status || status === 'Unknown') return;
  const view = await build(host, Item, into);
  view.title.text = words(host, `bringBack_item_${status}`);
  host.on(view.open.tapped, () => openFacade(host));
  offer(host, InviteeProgressOutlet, view.progress);
}

const Progress = sceneView('BringBackFriend/Item/sceneInviteeProgress.object', {
  bar: progress('inviteeProgress'),
  count: label('inviteeTxt'),
});
export async function inviteeProgress(host: Host, into: SceneNode): Promise<void> {
  if (host.get(states).value.status !== 'Invitee') return;
  const now = await host.attempt(userProgress(host));
  if (!now || now === noProgress) return;
  const view = await build(host, Progress, into);
  view.bar.value = shareOf(now.currentProgress, now.progressGoal);
  view.count.text = `${now.currentProgress} / ${now.progressGoal}`;
}
