import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showPurse } from '../../../framework/motion/coins.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { area, build, button, closes, counted, holder, label, picture, progress, sceneView, states, type ViewOf } from '../../../framework/views/view.ts'; // prettier-ignore
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { play } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { showRewards, skuOf } from '../../../store/rewards/api.ts';
import { getBonusInfo, rewardsOf, userBonuses } from '../../../store/user-bonuses/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { FeatureInfo } from '../../app/feature-info/api.ts';
import { type Album, type Card, cardIdMap, cardsOf, GlimCards, knownAlbums } from '../glim-cards/api.ts';
import { drawCard, flagsAt } from '../glim-cards/kit/api.ts';
import type { OpenShinyChallenge, ShinyChallengeNavigationState } from './api.ts';
import { buildMilestone, rowOf, type ShinyChallengeSkin, type ShinyMilestone, skinOf, slotsOf } from './model.ts';
import { ShinyBonusInfo, ShinyChallengeServer, type ShinyChallengeState } from './server.ts';

export const infoSkin = 'shiny_collection';

export interface Challenge {
  readonly skin: ShinyChallengeSkin;
  readonly state: ShinyChallengeState;
  readonly isRegularAlbumArchived: boolean;
  readonly navigationState: ShinyChallengeNavigationState;
  readonly shinyAlbumId: number;
  readonly regularAlbumId: number;
  readonly cards: readonly Card[];
  /** Places of the cards that have just come. */
  readonly newCards: readonly number[];
}

export async function loadChallenge(host: Host, album: Album, how: OpenShinyChallenge): Promise<Challenge> {
  const [state, albums] = await Promise.all([host.ask(ShinyChallengeServer.state, { albumId: album.id }), host.ask(knownAlbums)]);
  const { shiny, regular } = cardIdMap(cardsOf(album));
  const held = state.cards.flatMap(({ cardId }) => {
    const card = shiny.get(cardId) ?? regular.get(cardId);
    // One that was given away is still shown: the challenge counts what has come.
    return card ? [{ cardId, card: { ...card, isAvailable: true, isNew: false, count: 1, type: 'SHINY' as const } }] : [];
  });
  const newCards = held.flatMap(({ cardId }, i) => (how.newCards?.includes(cardId) ? i : []));
  const shinyAlbumId = state.shinyAlbumId ?? album.id;
  return {
    skin: skinOf(shinyAlbumId),
    state,
    isRegularAlbumArchived: !albums.some(({ id, state }) => id === album.id && state.includes('OPENED')),
    navigationState: how.navigationState ?? 'UNDEFINED',
    shinyAlbumId,
    regularAlbumId: album.id,
    cards: held.map(({ card }) => card),
    newCards,
  };
}

const PlainHeader = sceneView('GlimCards/Shiny/Popups/Challenge/sceneHeader.object', { count: label('shinyCountTxt') });
const MilestonesHeader = sceneView('GlimCards/Shiny/Popups/ChallengeMilestones/sceneHeader.object', {
  count: label('shinyCountTxt'),
  bar: progress('shinyProgress'),
  milestones: holder('milestones'),
});
const Milestone = sceneView('GlimCards/Shiny/Popups/ChallengeMilestones/sceneMilestone.object', {
  look: states('shinyMilestone', 'ahead', 'next', 'achieved'),
  points: label('pointsTxt'),
  picture: picture('assetHolder', 'fit'),
  rewards: holder('rewards'),
});
const MilestoneReward = sceneView('GlimCards/Shiny/Popups/ChallengeMilestones/sceneReward.object', {
  icon: holder('skuHolder'),
  caption: label('skuTxt'),
});
const SetContainer = sceneView('GlimCardsVer2/Album/SetContainerShiny/sceneSCSetContainerShiny@.object', {
  cards: holder('placeCardsShinyItem'),
});
const Slot = sceneView('GlimCardsVer2/Album/SetContainerShiny/sceneShinySlot.object', {
  look: states('shinySlot', 'empty', 'filled', 'appears'),
  card: holder('shinyCardHolder'),
  open: counted(button('shinyCardBtn')),
});

/** From 0 to 1; milestones stand at even distances. */
export function progressOf(points: number, milestones: readonly Pick<ShinyMilestone, 'pointsRequired'>[]): number {
  const reached = milestones.filter(({ pointsRequired }) => pointsRequired <= points).length;
  const [from, next] = [milestones[reached - 1]?.pointsRequired ?? 0, milestones[reached]?.pointsRequired];
  const onTheWay = next === undefined ? 0 : (points - from) / Math.max(1, next - from);
  return milestones.length > 0 ? (reached + onTheWay) / milestones.length : 0;
}

async function milestonesHeader(host: Host, into: SceneNode, { state }: Challenge): Promise<void> {
  const view = await build(host, MilestonesHeader, into);
  const reached = state.milestones.filter(({ points }) => points <= state.points).length;
  const milestones = state.milestones.map((dto, i) => buildMilestone(dto, i, flagsAt(i, reached)));
  view.count.text = String(state.points);
  view.bar.value = progressOf(state.points, milestones);
  const items = await Promise.all(milestones.map(() => build(host, Milestone, view.milestones)));
  const show = (milestone: ShinyMilestone, item: ViewOf<typeof Milestone>) => {
    item.look.state = milestone.isAchieved ? 'achieved' : milestone.isNextToAchieve ? 'next' : 'ahead';
    item.points.text = String(milestone.pointsRequired);
    if (milestone.assetId) item.picture.picture = milestone.assetId;
    const skus = milestone.rewards.map(({ skuId, packageId, amount }) => skuOf(skuId, { amount, ...(packageId && { packageId }) }));
    return showRewards(host, item.rewards, skus, { tile: MilestoneReward });
  };
  await Promise.all(milestones.map((milestone, i) => show(milestone, items[i]!)));
}
async function plainHeader(host: Host, into: SceneNode, { cards, state }: Challenge): Promise<void> {
  const view = await build(host, PlainHeader, into);
  view.count.text = words(host, 'shinyChallenge_count', Math.min(cards.length, state.requiredCount), state.requiredCount);
}

/** What its milestones have brought; one that can't be had now waits for the next visit. */
async function collectMilestones(host: Host, shinyAlbumId: number): Promise<void> {
  const bonuses = host.get(userBonuses);
  await host.wait(bonuses.refresh());
  for (const bonus of bonuses.getBonuses('COLLECTIBLES_SHINY')) {
    if (getBonusInfo(bonus, ShinyBonusInfo)?.shinyAlbumId !== shinyAlbumId) continue;
    const wanted = { title: words(host, 'shinyChallenge_milestone'), skuLayout: rewardsOf(bonus), userBonusCollect: { bonusId: bonus.bonusId } }; // prettier-ignore
    await host.attempt(showWinningPopup(host, wanted));
  }
}

const parts = {
  ...timerParts,
  header: holder('HeaderPlace'),
  scroll: area('setsScrollHolder'),
  container: holder('cardsContainer'),
  evenRows: holder('placeSetContainerHolder1'),
  oddRows: holder('placeSetContainerHolder2'),
  coins: label('purseTxt'),
  coin: holder('purseCoin'),
  sound: states('backgroundSound', 'on', 'off'),
  getCards: counted(button('getShinyBtn')),
  info: counted(button('infoBtn')),
  close: counted(closes('closeBtn', 'CLOSE')),
};

export const ShinyChallengePopup = popup(
  ({ skin }: Challenge) => skin.scene,
  parts,
  async (view, challenge, host) => {
    const { state, skin, cards, newCards, shinyAlbumId, regularAlbumId } = challenge;
    showPurse(host, view.coins, view.coin);
    view.sound.state = 'on';
    const isOver = () => state.finishTime !== undefined && state.finishTime <= clock.now();
    const showButton = () => void (view.getCards.visible = !challenge.isRegularAlbumArchived && (!isOver() || skin.showButtonAfterTimerExpire)); // prettier-ignore
    showButton();
    view.timer.visible = !isOver() && state.finishTime !== undefined;
    if (view.timer.visible) showTimer(host, view, state.finishTime!, showButton);
    host.on(view.getCards.tapped, () => {
      logEvent(host, 'COLLECTIBLES_GET_SHINY_CARDS', { source: 'ShinyCollection' });
      return host.ask(GlimCards.openPacks, { triggerSource: 'SHINY_CHALLENGE' });
    });
    host.on(view.info.tapped, () => host.ask(FeatureInfo.open, { skinId: infoSkin, staticAssetsTag: infoSkin, title: words(host, 'shinyChallenge_title') })); // prettier-ignore
    await (skin.isMilestonesHeaderSupported ? milestonesHeader : plainHeader)(host, view.header, challenge);

    const slots: ViewOf<typeof Slot>[] = [];
    for (const [row, places] of slotsOf(cards, state.requiredCount).entries()) {
      const { cards: into } = await build(host, SetContainer, row % 2 === 0 ? view.evenRows : view.oddRows);
      for (const card of places) {
        const slot = await build(host, Slot, into);
        const isNew = newCards.includes(slots.length);
        slots.push(slot);
        slot.look.state = card && !isNew ? 'filled' : 'empty';
        if (!card) continue;
        await drawCard(host, slot.card, card, { hidesCount: true });
        host.on(slot.open.tapped, () => host.ask(GlimCards.showCardInfo, { albumId: regularAlbumId, cardId: card.id }));
      }
    }

    /** Its row comes to the front and into view, and goes back when the card lies there. */
    const showNewCard = async (me: Host, cardIndex: number) => {
      const [row, rows] = [rowOf(cardIndex), rowOf(slots.length - 1)];
      const holderOfRow = row % 2 === 0 ? view.evenRows : view.oddRows;
      const { order } = holderOfRow;
      holderOfRow.order = order + 1;
      try {
        const hidden = Math.max(0, view.scroll.contentSize.height - view.scroll.height);
        if (rows > 0 && hidden > 0) view.scroll.scrollTo({ x: 0, y: (hidden * row) / rows });
        await me.animate(play(slots[cardIndex]!.look, 'appears'));
      } finally {
        holderOfRow.order = order;
      }
    };
    host.start(async (me) => {
      for (const cardIndex of newCards) await showNewCard(me, cardIndex);
      await collectMilestones(me, shinyAlbumId);
    });
  },
  { assets: 'GlimCards/Shiny', showing: 'empty' },
);
