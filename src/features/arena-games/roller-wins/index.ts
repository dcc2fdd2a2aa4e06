import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { noticeView, showNotice } from '../../../lobby/notifications/api.ts';
import { Alarm } from '../../../runtime/clock.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import type { PageOption } from '../../../store/pages/api.ts';
import { rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { RollerWins } from './api.ts';
import { openArena } from './arena.ts';
import { bestRewards, isEmpty, type RollerWinsInfo } from './model.ts';
import { PurchasePopup } from './popups.ts';
import { buyThrow, getPaymentPage, isBought } from './purchase.ts';
import { challenge, storage, watched } from './storage.ts';
import { rinkColours } from './theme.ts';

const FeatureIcon = sceneView('RollerWins/FeatureWidget/sceneFeatureIcon.object', { icon: holder('container_icon') });
const Wins = sceneView('RollerWins/FeatureWidget/sceneWins.object', { icon: holder('winsIcon') });
const Notice = noticeView('RollerWins/Notification/sceneNotice.object');

const isRunning = (info: RollerWinsInfo) => !isEmpty(info) && (info.isPurchased || !info.isExpired);

/** Tiles that are laid out, and a call when the dice can be thrown. */
const widget = (host: Host): void =>
  showFeatureWidget(
    host,
    {
      type: 'ROLLER_WINS',
      title: 'roller_title',
      theme: rinkColours,
      logo: (me, into) => build(me, FeatureIcon, into),
      token: (me, into) => build(me, Wins, into),
      open: (me) => openArena(me),
    },
    mapped(watched(host.get(storage)), (info) => {
      if (!isRunning(info)) return undefined;
      const { tiles, tilesCount, nextTileProgress, isFilled, isPurchased, endsAt } = info;
      const way = { progress: (tiles.length + nextTileProgress) / Math.max(1, tilesCount), counter: `${tiles.length}/${tilesCount}` };
      const call = { action: words(host, 'roller_throw'), dot: true };
      return { ...(isFilled || isPurchased ? call : way), ...(!isPurchased && { until: endsAt }) };
    }),
  );

/**
 * Offers the throw, and then opens the rink for it. The offer goes with `offered`, unless the player is buying: the server tells
 * of a purchase before it has returned, and from then on there is nothing to offer.
 */
async function sellThrow(host: Host, offered: Host, option: PageOption): Promise<void> {
  await interrupt(host, { rank: 'offer', in: ['LOBBY', 'GAME'] }, async (place) => {
    if (offered.ended) return;
    const offer = place.child();
    let isBuying = false;
    offered.own(() => isBuying || offer.end());
    const buy = async (me: Host) => {
      isBuying = true;
      const result = await buyThrow(me, option);
      isBuying = false;
      if (offered.ended && !isBought(result)) offer.end();
      return result;
    };
    const result = await offer.show(PurchasePopup, { rewards: bestRewards(place.get(storage).model), isLastChance: false, option, buy });
    if (result === 'SUCCESS' || result === 'REWARD_NOT_RECEIVED') await openArena(place);
  });
}

const Offered = saved({ RollerWinsOfferedFor: text });

/** A board that has just become full is told once, and then offered when the reels rest. */
const offerFullBoard = (host: Host): void =>
  stateSwitch(
    host,
    mapped(watched(host.get(storage)), (info) => (isRunning(info) && info.isFilled && !info.isPurchased ? info.id : undefined)),
    async (me, id) => {
      const notes = me.get(Offered);
      if (id === undefined || notes.RollerWinsOfferedFor === id) return;
      notes.RollerWinsOfferedFor = id;
      if (await showNotice(me, Notice, words(me, 'roller_full'), words(me, 'roller_fullLine'))) return openArena(me);
      const option = (await getPaymentPage(me, me.get(storage).model))?.firstOption;
      if (option) me.get(Session).start((session) => sellThrow(session, me, option));
    },
  );

/**
 * Opens the rink by itself for a throw that is paid for and still waits, as after a crash; the store's thanks come first. Whoever has left
 * it knows where it is, and is asked again after the next start.
 */
function openBoughtBoard(host: Host): void {
  const isWaiting = () => {
    const { model, leftBought } = host.get(storage);
    return model.isPurchased && model.id !== leftBought;
  };
  if (!isWaiting()) return;
  host.get(Session).start((session) =>
    interrupt(session, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (place) => {
      if (isWaiting()) await openArena(place);
    }),
  );
}

/** The next challenge may be paid for already. */
async function lookForNext(host: Host): Promise<void> {
  await host.attempt(host.get(challenge).refresh());
  openBoughtBoard(host);
}

/** The challenge as the server has it, until its time is over. */
async function follow(host: Host): Promise<void> {
  const [store, now] = [host.get(storage), host.get(challenge)];
  host.own(() => store.closeRequested.emit());
  now.watch(host, (info) => store.update(info, 'PROGRESSED'));
  host.on(store.updated, (reason) => reason === 'COMPLETED' && lookForNext(host));
  await host.attempt(host.ask(challenge));
  const end = new Alarm(host, () => store.expire());
  watched(store).watch(host, (info) => end.set(isEmpty(info) || info.isExpired || info.isPurchased ? Infinity : info.endsAt));
  widget(host);
  offerFullBoard(host);
  openBoughtBoard(host);
}

export default feature({
  always: [
    (host) => host.on(RollerWins.openArena, () => openArena(host)),
    rewardKind(SkuId.ROLLER_WINS_GAME, { process: lookForNext }),
    follow,
  ],
});
