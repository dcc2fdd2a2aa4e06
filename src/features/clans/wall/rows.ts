/** How each kind of message looks, and what its buttons say. What they do is the wall's. */

import { Placement, placeOf } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { TextNode } from '../../../engine/text/text-node.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { personParts, showPerson } from '../../../framework/views/people.ts';
import { button, counted, holder, label, optional, picture, sceneView, type SceneView, type View } from '../../../framework/views/view.ts';
import { at, clock, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { words } from '../../../runtime/words.ts';
import { showReward, type Sku } from '../../../store/rewards/api.ts';
import { endsOf, stateOf, type WallMessageModel, type WallUserModel } from './messages.ts';
import { WallSettings } from './settings.ts';
import { fetchTradeAssets, itemNameOf, tradeOf } from './trades.ts';

const { avatar, avatarGround, avatarNone, avatarLetter, avatarFrame, avatarOnline, name } = personParts();

/** Each scene has some of these. */
const rowParts = {
  avatar: optional(avatar),
  avatarGround: optional(avatarGround),
  avatarNone: optional(avatarNone),
  avatarLetter: optional(avatarLetter),
  avatarFrame: optional(avatarFrame),
  avatarOnline: optional(avatarOnline),
  name: optional(name),
  captain: optional(holder('captain')),
  message: optional(label('messageTxt')),
  sticker: optional(picture('sticker', 'fit')),
  item: optional(holder('tradeItem')),
  logo: optional(picture('logo', 'fit')),
  prize: optional(holder('prize')),
  prizeIcon: optional(holder('skuHolder')),
  prizeText: optional(label('skuTxt')),
  action: optional(counted(button('actionBtn'))),
  actionText: optional(label('actionTxt')),
  reject: optional(counted(button('rejectBtn'))),
  answers: optional(holder('answers')),
  note: optional(label('noteTxt')),
  done: optional(holder('done')),
};
type RowView = View<typeof rowParts>;
type RowScene = SceneView<typeof rowParts>;

const item = (name: string): RowScene => sceneView(`Wall/MainVer2/scene${name}Item.object`, rowParts);
const scenes = {
  othersText: item('OthersText'),
  ownText: item('OwnText'),
  othersSticker: item('OthersSticker'),
  ownSticker: item('OwnSticker'),
  status: item('Status'),
  trade: item('Trade'),
  notice: item('Notice'),
  bonus: item('Bonus'),
  challengeBonus: item('ChallengeBonus'),
  joinRequest: item('JoinRequest'),
};

/** Who looks at the wall. */
export interface Reader {
  readonly id: string;
  readonly isCaptain: boolean;
}

export function sceneOf({ kind, userModel }: WallMessageModel, me: Reader): RowScene {
  const isOwn = userModel.id === me.id;
  if (kind === 'text') return isOwn ? scenes.ownText : scenes.othersText;
  if (kind === 'sticker') return isOwn ? scenes.ownSticker : scenes.othersSticker;
  if (kind === 'tradeStatus') return scenes.status;
  if (kind === 'challenge' || kind === 'tournament') return scenes.notice;
  return scenes[kind];
}

/** Puts names into a line of the server's, all at once: a name that looks like a place is still a name. */
export const formatLine = (line: string, values: Readonly<Record<string, string>>): string =>
  line.replace(/\{(item|sender|requester)\}/g, (place, key: string) => values[key] ?? place);

/** As wide as the text, and up to `most` units. */
function hug(text: TextNode, most: number): void {
  const place = placeOf(text);
  if (!place) return;
  const width = Math.min(most, Math.ceil(text.measure(most).width * 1.04) + 4); // letters are a little wider on some screens
  const narrow = { ...place, size: [{ share: 0, units: width }, place.size[1]] as const };
  text.layout = new Placement({ wide: narrow, narrow, upright: narrow });
  text.layout.contentResized?.(text);
}

const showSpeaker = (view: RowView, { name, avatarUrl, role }: WallUserModel): void => {
  if (view.avatar) showPerson(view as Parameters<typeof showPerson>[0], { name, avatar: avatarUrl });
  else if (view.name) view.name.text = name;
  if (view.captain) view.captain.visible = role === 'ADMIN';
};

/** A button with its caption, or a few words in its place. */
function showAction(view: RowView, caption: string, isEnabled = true, note = ''): void {
  if (view.actionText) view.actionText.text = caption;
  view.action!.visible = caption !== '';
  view.action!.enabled = isEnabled;
  if (view.note) view.note.text = caption ? '' : note;
}

async function showWish(host: Host, view: RowView, message: WallMessageModel & { kind: 'trade' }, me: Reader): Promise<void> {
  const { item, userModel, expirationTimestampMs: end } = message;
  const isOwn = userModel.id === me.id;
  const isOver = stateOf(message) !== 'ACTIVE';
  const trade = tradeOf(host, item.feature);
  showAction(view, isOwn || isOver || !trade ? '' : words(host, 'wall_give'), false);
  const over = () => void (view.note!.text = words(host, 'wall_over'));
  if (isOver) over();
  else if (isOwn) showTimeLeft(host, view.note!, end, timeText, over);

  // Each shows as soon as it is known: the picture may take a while.
  const say = async () => {
    const name = (await itemNameOf(host, item)) || words(host, 'wall_item');
    view.message!.text = words(host, isOwn ? 'wall_wish_mine' : 'wall_wish', name);
  };
  const allow = async () => void (view.action!.enabled = ((await trade?.getSpares?.(host, item)) ?? 1) > 0);
  const draw = async () => {
    view.item!.disposeChildren();
    if (trade && (await fetchTradeAssets(host, trade))) await trade.drawIcon(host, view.item!, item);
  };
  await Promise.all([say(), trade && !isOwn && allow(), draw()]);
}

type Kind = WallMessageModel['kind'];
type Fill<K extends Kind> = (host: Host, view: RowView, message: WallMessageModel & { readonly kind: K }, me: Reader) => unknown;

const fills: { readonly [K in Kind]: Fill<K> } = {
  text(_, view, { text, isSending }) {
    view.message!.text = text;
    view.message!.alpha = isSending ? 0.55 : 1;
  },
  sticker: (_, view, { stickerId }) => void (view.sticker!.picture = `Wall/Stickers/${stickerId}`),
  status: (_, view, { textBody, userModel }) => void (view.message!.text = formatLine(textBody, { sender: userModel.name })),
  async tradeStatus(host, view, { messageText, item, userModel, requesterUser }) {
    const names = { sender: userModel.name, requester: requesterUser.name };
    view.message!.text = formatLine(messageText, { item: words(host, 'wall_item'), ...names });
    view.message!.text = formatLine(messageText, { item: (await itemNameOf(host, item)) || words(host, 'wall_item'), ...names });
  },
  trade: showWish,
  challenge(host, view, message) {
    view.logo!.picture = message.logoUrl;
    showNotice(host, view, message);
  },
  tournament: (host, view, message) => showNotice(host, view, message),
  async challengeBonus(host, view, message) {
    view.logo!.picture = message.logoUrl;
    showPrize(host, view, message);
    if (message.skuUnit) await showItem(host, view, message.skuUnit);
    if (!message.skuIconUrl) return;
    view.prizeIcon!.disposeChildren();
    await bindImage(host, message.skuIconUrl, view.prizeIcon!);
  },
  async bonus(host, view, message) {
    showPrize(host, view, message);
    const first = message.skuUnits.find(({ skuId }) => skuId !== SkuId.COINS) ?? message.skuUnits[0];
    if (first) await showItem(host, view, first);
  },
  joinRequest(host, view, message, { isCaptain }) {
    const result = message.privateClanJoinResult;
    view.answers!.visible = isCaptain && result === 'ACTIVE';
    const { joinAcceptedDescription, failedDescription } = message;
    const said = { ACTIVE: 'wall_join', ALLOWED: joinAcceptedDescription, DECLINED: 'wall_join_declined', FAILED: failedDescription };
    view.message!.text = words(host, said[result]);
  },
};

/** The operators may have items of their own for challenges. */
function showItem(host: Host, { prizeIcon, prizeText }: RowView, sku: Sku): Promise<void> {
  const customAssetId = host.get(WallSettings).CLAN_CHALLENGES_DYNAMIC_SKUS_ASSET_ID || undefined;
  return showReward(host, { icon: prizeIcon!, caption: prizeText }, sku, { isShort: true, customAssetId });
}

function showNotice(host: Host, view: RowView, message: WallMessageModel & { kind: 'challenge' | 'tournament' }): void {
  const state = stateOf(message);
  view.message!.text = formatLine(message.text, { sender: message.userModel.name });
  view.prize!.visible = false;
  showAction(view, state === 'EXPIRED' ? '' : words(host, state === 'ACTIVE' ? 'wall_go' : 'wall_look'), true, words(host, 'wall_over'));
}
function showPrize(host: Host, view: RowView, message: WallMessageModel & { kind: 'challengeBonus' | 'bonus'; text: string }): void {
  const state = stateOf(message);
  const isTaken = state === 'PROCESSED_SUCCESSFULLY';
  view.message!.text = formatLine(message.text, { sender: message.userModel.name });
  const isOpen = state === 'ACTIVE' || state === 'ENDED' || state === 'PROCESSED_WITH_ERROR';
  showAction(view, isOpen ? words(host, 'wall_collect') : '', true, isTaken ? '' : words(host, 'wall_over'));
  view.done!.visible = isTaken;
}

export async function fillRow(host: Host, view: RowView, message: WallMessageModel, me: Reader, area: SceneNode): Promise<void> {
  if (message.userModel.id !== me.id || message.kind === 'joinRequest' || message.kind === 'trade') showSpeaker(view, message.userModel);
  const fill = fills[message.kind] as Fill<Kind>;
  const filled = fill(host, view, message, me);
  for (const end of new Set(endsOf(message)))
    if (end > clock.now() && end < Infinity) host.on(at(end), () => fill(host, view, message, me));
  const widths: Partial<Record<Kind, number>> = { text: 0.74, status: 0.94, tradeStatus: 0.94 };
  const most = widths[message.kind];
  if (most) hug(view.message!, area.width * most - 50);
  await filled;
  if (message.kind === 'tradeStatus') hug(view.message!, area.width * most! - 50);
}
