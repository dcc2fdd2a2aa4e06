import { settle } from '../../engine/layout/layout.ts';
import { byHand, type SceneNode } from '../../engine/nodes/node.ts';
import { canShare } from '../../framework/app/share.ts';
import { hasFlag } from '../../framework/feature.ts';
import { build, button, holder, label, sceneView, sprite, states, type ViewOf } from '../../framework/views/view.ts';
import { countdown } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { play } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../api.ts';
import { showHeroes } from '../tiles/api.ts';
import type { InGameNotificationData, NotificationResult, NotificationType } from './api.ts';

const log = logger('InGameNotificationView', Category.FEATURE);

const toastLayouts = [
  'GlimCards',
  'GlimCardsSCVer2',
  'XOfKind',
  'AceCard',
  'MachineUnlocked',
  'TournamentEnds',
  'AceFeaturedGame',
  'GlimClub',
  'SpecialIngredients',
  'None',
] as const;
export type ToastLayout = (typeof toastLayouts)[number];

const Toast = sceneView('Notification/sceneNotification.object', {
  toast: states('toast', 'show', 'hide'),
  items: states('items', ...toastLayouts),
  title: label('titleTxt'),
  amount: label('amountTxt'),
  xOfKind: label('xOfKindTxt'),
  renderTarget: holder('iconPlaceholder'),
  machine: sprite('machine'),
  action: button('playBtn'),
  caption: label('playTxt'),
  share: button('shareBtn'),
});
type ToastView = ViewOf<typeof Toast>;

/** Those whose texts are `toast_<layout>_title`, `_line` and `_button`. */
const plainLayouts: Partial<Record<NotificationType, ToastLayout>> = {
  COLLECTIBLES_ACE_CARD: 'AceCard',
  MACHINE_UNLOCKED: 'MachineUnlocked',
  TOURNAMENT_ENDS: 'TournamentEnds',
  ACE_FEATURED_GAME: 'AceFeaturedGame',
  GLIM_CLUB: 'GlimClub',
  SPECIAL_INGREDIENTS_FEATURED_GAME: 'SpecialIngredients',
};

/** As large as fits, and in the middle of the other direction. */
function fitIcon(icon: SceneNode, target: SceneNode): void {
  settle(target.game);
  const { width, height } = icon;
  icon.layout = byHand;
  target.add(icon);
  icon.place(target.width / 2, target.height / 2, width, height);
  icon.scaleX = icon.scaleY = Math.min(target.width / width, target.height / height);
}

function setModel(host: Host, view: ToastView, { type = 'UNKNOWN', valueInTitle = 0, iconNode, additionalData }: InGameNotificationData) {
  const layout = plainLayouts[type];
  if (type === 'COLLECTIBLES_CARDS_RECEIVED') {
    view.items.state = hasFlag(host, 'glimCardsV2') ? 'GlimCardsSCVer2' : 'GlimCards';
    view.title.text = words(host, 'toast_cards_title');
    view.amount.text = words(host, valueInTitle === 1 ? 'txtAmountCardsSingularText' : 'txtAmountCardsPluralText', valueInTitle);
    view.caption.text = words(host, 'btnPlayShowMeText');
  } else if (type === 'X_OFA_KIND') {
    view.items.state = 'XOfKind';
    view.xOfKind.text = String(valueInTitle);
    view.share.visible = canShare(host);
    if (iconNode) fitIcon(host.own(iconNode), view.renderTarget);
  } else if (layout) {
    const { machineId, endsAt } = additionalData ?? {};
    const game = machineId === undefined ? undefined : host.get(games).getById(machineId);
    const say = (value: string) => void (view.amount.text = words(host, `toast_${layout}_line`, value));
    view.items.state = layout;
    view.title.text = words(host, `toast_${layout}_title`);
    view.caption.text = words(host, `toast_${layout}_button`);
    view.machine.visible = game !== undefined;
    if (game) showHeroes(host, view.machine, game.gameId);
    if (endsAt === undefined) say(game?.name ?? '');
    else countdown(host, { to: () => endsAt, tick: (left) => say(minutesAndSeconds(left)) });
  } else {
    view.items.state = 'None';
    log.error('received an unknown NotificationType');
  }
}

function minutesAndSeconds(ms: number): string {
  const seconds = Math.max(0, Math.ceil(ms / 1000));
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** It stays as long as its scene's "show" lasts. */
export async function showToast(host: Host, into: SceneNode, notification: InGameNotificationData): Promise<NotificationResult> {
  const view = await build(host, Toast, into);
  setModel(host, view, notification);
  const result = await host.run((me) =>
    Promise.race([
      me.choice({ action: view.action.tapped, share: view.share.tapped }).then(() => 'BUTTON_CLICKED' as const),
      me.animate(play(view.toast, 'show')).then(() => 'SHOWN' as const),
    ]),
  );
  await host.animate(play(view.toast, 'hide'));
  return result ?? 'SHOWN';
}
