/*
 * Holds the popups of the doors game: what a door has brought, the offer of more tickets, and the
 * end of the season. One rewards popup serves four kinds of find, and the kind picks both the
 * scene and the time it stays. Texts and pictures are bound by the asset id of the board, so they
 * can differ from cabin to cabin.
 */
import { popup } from '../../../framework/popups/popup.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { closes, counted, holder, label, optional } from '../../../framework/views/view.ts';
import { after } from '../../../runtime/signal.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';
import { inactivePopup } from '../kit/api.ts';

interface Found {
  readonly kind: 'found' | 'grand' | 'upgrade' | 'charm';
  readonly skus: readonly Sku[];
  /** Of the board, which may have words and pictures of its own. */
  readonly assetId: string;
}
/**
 * Typed by kind, so a new kind does not compile until it has a scene here and a time below.
 */
const scenes: Readonly<Record<Found['kind'], string>> = {
  found: 'DoorsGame/Popups/sceneRewards.object',
  grand: 'DoorsGame/Popups/sceneGrandWin.object',
  upgrade: 'DoorsGame/Popups/sceneMilestoneUpgrade.object',
  charm: 'DoorsGame/Popups/sceneLuckyCharm.object',
};
/** Small finds go by themselves: the player wants to open the next door. */
const patienceMs: Readonly<Record<Found['kind'], number>> = { found: 1800, grand: Infinity, upgrade: 2600, charm: 2000 };

/**
 * The optional parts are missing from some of the scenes, so the code below tests each of them
 * before it binds anything to it.
 */
export const RewardsPopup = popup(
  ({ kind }: Found) => scenes[kind],
  {
    title: label('titleTxt'),
    skus: holder('skus'),
    before: optional(label('leftBottomTxt')),
    after: optional(label('rightBottomTxt')),
    extra: optional(holder('additionalRewardIcon')),
    collect: counted(closes('collectBtn', 'COLLECT')),
  },
  async (view, { kind, skus, assetId }, host) => {
    // Started without waiting, so the title does not hold up the rewards. The other kinds keep the
    // title of their scene.
    if (kind === 'upgrade') host.start((me) => bindText(me, { assetId, assetName: 'milestone_upgrade_text' }, view.title));
    if (view.before) await bindText(host, { assetId, assetName: 'milestone_upgrade_left_bottom_text' }, view.before);
    if (view.after) await bindText(host, { assetId, assetName: 'milestone_upgrade_right_bottom_text' }, view.after);
    if (view.extra) await bindImage(host, { assetId, assetName: 'grand_win_popup_icon' }, view.extra);
    await showRewards(host, view.skus, skus);
    // Small finds wait 1800 ms here, while the grand prize has no finite time and is left to its
    // button.
    await host.next(after(patienceMs[kind]));
    // The same answer as the button gives, so a caller need not tell a tap from a timeout.
    return 'COLLECT' as const;
  },
);
RewardsPopup.example = { kind: 'found', skus: [], assetId: '' };

/** Asks whether the player wants tickets. A board may have words of its own for it. */
export const OutOfTicketsPopup = popup(
  'DoorsGame/Popups/sceneInactiveGame.object',
  {
    header: label('headerTxt'),
    description: label('descriptionTxt'),
    buy: counted(closes('purchaseBtn', 'PURCHASE')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, assetId: string, host) => {
    // Neither text depends on the other, so both are bound at once.
    await Promise.all([
      bindText(host, { assetId, assetName: 'inactive_popup_header' }, view.header),
      bindText(host, { assetId, assetName: 'inactive_popup_description' }, view.description),
    ]);
  },
);

export const SeasonOverPopup = inactivePopup('DoorsGame/Popups/sceneSeasonOver.object');
