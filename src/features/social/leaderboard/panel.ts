import { type Host, IFrames } from '../../../runtime/host.ts';
import { buildScoreboardModel, friendToInvite, iconsPerScreen, iconWidth, type LeaderboardUserItem, separatorWidth } from './model.ts';
import { Account } from '../../app/account/api.ts';
import { GiftCoupons } from '../gifts/api.ts';
import { Referral } from '../referral/api.ts';
import { bottomPlaceholder, type BottomPlaceholderState } from '../../../lobby/bottom-bar/api.ts';
import { IGameSession } from '../../../net/session.ts';
import { getLeaders, type Leader } from './server.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/rows.ts';
import { build, button, holder, label, list, picture, sceneView, states, type ViewOf } from '../../../framework/view.ts';
import { chooseTab } from '../../../framework/kit-views.ts';
import { commas, short, words } from '../../../runtime/words.ts';
import { isServed } from '../../../runtime/bus.ts';
import { latest } from '../../../runtime/turns.ts';
import { settle } from '../../../engine/layout/layout.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { clamp } from '../../../runtime/numbers.ts';

const Panel = sceneView('Scoreboard/scene@.object', {
  root: holder('scoreboard'),
  icons: list('icons'),
  reels: holder('loadingReels'),
  modes: holder('tabs'),
  connect: button('connectBtn'),
  closeMessage: holder('closeMessage'),
  failure: holder('failureTxt'),
});
const iconParts = {
  icon: button('IconBtn'),
  name: label('nameTxt'),
  photo: picture('photoPh'),
  number: label('numTxt'),
  score: label('scoreTxt'),
  place: holder('place'),
  scoreLine: holder('score'),
  invite: holder('friendToInviteTxt'),
  gift: button('giftBtn'),
  medal: states('medal', 'plain', 'gold', 'silver', 'bronze'),
};
const Icon = sceneView('Scoreboard/icon.object', iconParts);
const OwnIcon = sceneView('Scoreboard/iconAlt.object', iconParts);
const LoadingReel = sceneView('Scoreboard/loadingReel.object', {});

async function sendGift(host: Host, view: ViewOf<typeof Icon>, { userId, name }: LeaderboardUserItem): Promise<void> {
  const receivers = await host.ask(GiftCoupons.send, { type: 'MYSTERY_GIFT', friendsIds: [userId] });
  await showTip(host, view.icon, words(host, receivers.length > 0 ? 'leaders_gift_sent' : 'leaders_gift_refused', name));
}

const inviteFriend = (host: Host) =>
  host.ask(Referral.shareInvitationLink, {
    message: { id: 'leaderboard', action: '', actionData: '', source: 'BOTTOM_PANEL_IN_APP' },
  });

function showIcon(view: ViewOf<typeof Icon>, item: LeaderboardUserItem, host: Host): unknown {
  const { name, avatar, place, score, level, isFriend, isMine } = item;
  const isPlayer = (view.place.visible = view.name.visible = view.scoreLine.visible = item !== friendToInvite);
  view.invite.visible = !isPlayer;
  view.gift.visible = isFriend && !isMine && isServed(host, GiftCoupons.send);
  if (!isPlayer) {
    view.photo.picture = 'ui/avatar';
    return host.on(view.icon.tapped, () => inviteFriend(host));
  }
  if (view.gift.visible) for (const wish of [view.gift.tapped, view.icon.held]) host.on(wish, () => sendGift(host, view, item));
  view.name.text = isMine ? words(host, 'leaders_you') : name;
  view.photo.picture = avatar;
  view.number.text = String(place);
  view.score.text = short(score);
  view.medal.state = (['gold', 'silver', 'bronze'] as const)[place - 1] ?? 'plain';
  host.on(view.icon.tapped, () => showTip(host, view.icon, words(host, 'leaders_details', name, level, commas(score))));
}

/** Fills itself when the placeholder begins to open, and empties when that has closed. */
export async function leaderboardPanel(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Panel, into);
  const { userId, loginMode } = host.get(IGameSession);
  const icons = rows(host, view.icons, ({ isMine }: LeaderboardUserItem) => (isMine ? OwnIcon : Icon), showIcon);
  const reels = rows(host, view.reels, LoadingReel, () => {});
  const perScreen = () => iconsPerScreen(view.icons.width, iconWidth, separatorWidth);
  let leaders: readonly Leader[] = [];
  const mode = chooseTab(host, view.modes, ['leaders', 'friends']);

  /** The player's own icon in the middle, as far as the ends allow. */
  const showIcons = latest(host, async (me) => {
    const items = buildScoreboardModel(leaders, mode.value, userId);
    icons.show(mode.value === 'friends' && isServed(me, Referral.shareInvitationLink) ? [...items, friendToInvite] : items);
    await me.next(me.get(IFrames)); // the list learns its length when it is laid out
    settle(into.game);
    const first = items.findIndex(({ isMine }) => isMine) - (perScreen() - 1) / 2;
    view.icons.spot = { row: clamp(first, 0, items.length - perScreen() + 1), out: 0 };
  });
  const updateScoreboard = latest(host, async (me) => {
    view.root.visible = view.reels.visible = true;
    view.failure.visible = false;
    settle(into.game);
    reels.show(Array.from({ length: perScreen() }, (_, id) => ({ id })));
    try {
      leaders = await getLeaders(me);
    } catch (error) {
      if (me.ended) return;
      me.report(error);
      view.failure.visible = true;
    }
    view.reels.visible = false;
    await showIcons();
  });

  view.root.visible = false;
  view.connect.visible = loginMode.supportsFbConnect && isServed(host, Account.open);
  host.on(view.connect.tapped, () => host.ask(Account.open));
  host.on(mode.changed, () => showIcons());

  let previous: BottomPlaceholderState = 'HIDDEN';
  host.on(host.get(bottomPlaceholder).state.changed, (state) => {
    view.root.enabled = view.closeMessage.visible = state === 'SHOWN';
    if (previous === 'HIDDEN') host.start(() => updateScoreboard());
    previous = state;
    if (state !== 'HIDDEN') return;
    leaders = [];
    icons.show([]);
    view.root.visible = false;
  });
}
