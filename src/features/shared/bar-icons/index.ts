/*
 * Puts the profile picture, the rewards and the albums into the bars and the menu. Each is bound
 * to a request of the feature behind it: `whileAnswered` sets it up for as long as that request is
 * answered, and the setup then follows the feature's events. The icons of the bottom bar belong to
 * the lobby, while the profile picture and the menu item aren't tied to it. The lobby also opens
 * the choice of a pack when the cards call for it.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { build, button, picture, sceneView } from '../../../framework/views/view.ts';
import { menuItem } from '../../../lobby/api.ts';
import { showBarIcon } from '../../../lobby/bottom-bar/api.ts';
import { ProfileOutlet } from '../../../lobby/top-bar/api.ts';
import { Loyalty } from '../../../offers/loyalty/api.ts';
import { whileAnswered } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { PlayerProfile } from '../../social/player-profile/api.ts';
import { albumIcon } from './album.ts';

/**
 * `profileBtn` and `avatar` are the ids that the scene gives its button and its holder, so a new
 * name there has to be entered here, too.
 */
const Avatar = sceneView('TopPanel/sceneProfileIcon.object', { open: button('profileBtn'), avatar: picture('avatar') });

async function profileIcon(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Avatar, into);
  host.on(view.open.tapped, () => host.ask(PlayerProfile.openPage, 'HOME'));
  host.on(PlayerProfile.avatarChanged, (address) => (view.avatar.picture = address));
  view.avatar.picture = await host.ask(PlayerProfile.getAvatar);
}

async function rewardsIcon(host: Host): Promise<void> {
  // The state is asked for before the icon is shown, so the icon appears with its badge from the
  // start.
  const state = new Observable(await host.ask(Loyalty.rewardsIcon));
  // The event just says that something changed, so the state is asked for again. The icon follows
  // through the observable and isn't shown anew.
  host.on(Loyalty.rewardsIconChanged, async () => void (state.value = await host.ask(Loyalty.rewardsIcon)));
  const open = (me: Host) => me.ask(Loyalty.openPage, { source: 'BOTTOM_BAR' });
  showBarIcon(host, { icon: 'REWARDS', picture: 'BottomBar2023/rewards', caption: 'bar_rewards', open }, state);
}

async function rewardsMenuItem(host: Host): Promise<void> {
  // The menu item takes its badge as a plain number, not as an observable, so a change has to hand
  // over the whole item again, under the same id. Without a badge it is 0.
  const show = async () => {
    const { badge = 0 } = await host.ask(Loyalty.rewardsIcon);
    const open = (me: Host) => me.ask(Loyalty.openPage, { source: 'TOP_PANEL_MENU' });
    menuItem(host, { id: 'rewards', icon: 'gift', caption: 'bar_rewards', badge, open });
  };
  host.on(Loyalty.rewardsIconChanged, show);
  // Needed for the first showing, as the listener above waits for a change.
  await show();
}

/**
 * Goes through `interrupt`, with the rank `reward` and the lobby as its place, instead of opening
 * the cards directly from the event.
 */
const openChoiceOfPack = (host: Host) =>
  interrupt(host, { rank: 'reward', in: ['LOBBY'] }, (me) => me.ask(GlimCards.open, { source: 'LOBBY', postAction: 'CHOOSE_PACKAGE' }));

/** The icons that the bars keep themselves. Each is there while its feature answers. */
export default feature({
  always: [
    fill(ProfileOutlet, (host, into) => whileAnswered(host, PlayerProfile.openPage, (me) => profileIcon(me, into))),
    (host) => whileAnswered(host, Loyalty.openPage, rewardsMenuItem),
  ],
  lobby: [
    (host) => host.on(GlimCards.choosePackage, () => openChoiceOfPack(host)),
    (host) => whileAnswered(host, GlimCards.open, albumIcon),
    (host) => whileAnswered(host, Loyalty.openPage, rewardsIcon),
  ],
});
