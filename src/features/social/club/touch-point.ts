import { byHand } from '../../../engine/nodes/node.ts';
import type { Size, Vector2D } from '../../../engine/nodes/values.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showingBehaviors } from '../../../framework/popups/showing.ts';
import { holder, label, picture, states, touch } from '../../../framework/views/view.ts';
import { isNewsShown } from '../../../lobby/notifications/api.ts';
import { type Host, IFrames } from '../../../runtime/host.ts';
import { after } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { getTabFinalPrizeIcon, getTouchPointsPanelAssets } from './assets.ts';
import { club, percentOf } from './club.ts';
import { classAt, classes, type ClubClass } from './theme.ts';

type Benefit = 'level_up' | 'time_bonus';
type PanelAlignment = 'top' | 'bottom';

const benefits = {
  level_up: { type: 'LEVEL_UP', panelAlignment: 'top', staysMs: 2600 },
  time_bonus: { type: 'TIME_BONUS', panelAlignment: 'bottom', staysMs: 1800 }, // above it the bonus goes on
} as const;

interface TouchPoint {
  readonly classType: ClubClass;
  readonly text: string;
  readonly currentBenefit: string;
  /** Only of the highest class. */
  readonly dynamicFinalPrizeIconUrl?: string | undefined;
  readonly panelAlignment: PanelAlignment;
  readonly staysMs: number;
}

/**
 * The middle of a panel at the upper edge of its holder, or at the lower one. Lying it is small: above the reels, or at the right, where
 * wheels and globes leave room.
 */
function panelPosition(panel: Size, place: Size, alignment: PanelAlignment): Vector2D & { readonly scale: number } {
  const isLying = place.width > place.height;
  const isAside = alignment === 'bottom' && isLying;
  const scale = isLying ? 0.64 : 1;
  const aboveButtons = isAside ? 106 : 0;
  return {
    x: isAside ? place.width - (panel.width * scale) / 2 : place.width / 2,
    y: alignment === 'top' ? (panel.height * scale) / 2 : place.height - aboveButtons - (panel.height * scale) / 2,
    scale,
  };
}

export const TouchPointPanel = popup(
  'ClubV2/TouchPoint/sceneTouchPoint.object',
  {
    place: holder('panelHolder'),
    panel: states('panel', 'show', 'hide'),
    crest: states('classesContainer', ...classes),
    text: label('touchPointTxt'),
    benefit: label('benefitTxt'),
    prize: picture('finalPrizeIcon', 'fit'),
  },
  async (view, model: TouchPoint, host) => {
    view.crest.state = model.classType;
    view.text.text = model.text;
    view.benefit.text = model.currentBenefit;
    if (model.dynamicFinalPrizeIconUrl) view.prize.picture = model.dynamicFinalPrizeIconUrl;
    const { panel, place } = view;
    if (model.panelAlignment === 'top') {
      const news = host.get(isNewsShown); // the machine's name would look out behind the panel
      news.value = true;
      host.own(() => void (news.value = false));
    }
    host.on(host.get(IFrames), () => {
      if (place.width === 0 || panel.width === 0) return; // not laid out yet
      const { x, y, scale } = panelPosition(panel, place, model.panelAlignment);
      panel.layout = byHand;
      panel.place(x, y, panel.width, panel.height, scale);
    });
    await host.animate(play(panel, 'show'));
    await host.choice({ touch, late: after(model.staysMs) });
    await host.animate(play(panel, 'hide'));
    return 'SHOWN' as const;
  },
);

/** Tells members what the club has added, and others what it would. */
export async function showBenefit(
  host: Host,
  { benefit, showingBehavior }: { benefit: Benefit; showingBehavior: keyof typeof showingBehaviors },
): Promise<void> {
  const [info, texts] = await Promise.all([host.ask(club), getTouchPointsPanelAssets(host)]);
  const { type, panelAlignment, staysMs } = benefits[benefit];
  const classType = classAt(info.status.currentLevel);
  const isFinal = classType === 'Supreme';
  // It goes by itself, and must not cost the player who spins on a tap.
  const showing = { ...showingBehaviors[showingBehavior], letsThrough: true };
  await host.show(TouchPointPanel.with({ showing, overlay: 'invisible' }), {
    classType,
    text: classType === 'OutOfClub' ? texts.outOfClubLabel : isFinal ? texts.inClubFinalClassLabel : texts.inClubLabel,
    currentBenefit: `+${percentOf(info, type)}%`,
    dynamicFinalPrizeIconUrl: isFinal ? texts.finalPrizeIcon || (await getTabFinalPrizeIcon(host)) : undefined,
    panelAlignment,
    staysMs,
  });
}
