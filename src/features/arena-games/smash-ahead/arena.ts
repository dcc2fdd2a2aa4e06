import type { SceneNode } from '../../../engine/nodes/node.ts';
import { playMusic } from '../../../framework/motion/motion.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { rows } from '../../../framework/views/rows.ts';
import { back, build, button, counted, holder, label, list, sceneView, states } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { at } from '../../../runtime/clock.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { Random } from '../../../runtime/random.ts';
import { logEvent } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { GlimStore } from '../../../store/api.ts';
import { faceOf, orAskAgain, showUnseenRewards, type Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import {
  emptyGame,
  getAdditionalRewards,
  getMainReward,
  rewardItem,
  showInitialGame,
  type SkuRewardItem,
  type SmashAheadPlayState,
} from './model.ts';
import { GrabAndGoPopup, OnItsWayPopup, OverPopup, RecoveryPopup, SimplePopup, VillainPopup } from './popups.ts';
import { showWon } from './rewards.ts';
import { type SmashAheadGame, SmashAheadPickedItemId, type SmashAheadPlayResponse, SmashAheadServer } from './server.ts';
import { log, smashGames } from './state.ts';
import { rampart as theme } from './theme.ts';
import { wall } from './wall.ts';

/** True from a tap until the player has seen what it has brought: the season's end waits for that. */
const isSmashing = perSession(() => new Observable(false));

const infoPagesTag = 'smash_ahead_info_pages';
const rules = [
  ['SmashAhead/ram', 'smash_rule1'],
  ['SmashAhead/ogre', 'smash_rule2'],
  ['SmashAhead/treasure', 'smash_rule3'],
] as const;
export const howToPlay = infoPages(infoPagesTag, (host) => [
  rulesPage(...rules.map(([icon, text]) => ({ icon, text: words(host, text) }))),
]);
/** The season's own text, or the usual one. */
const written = async (host: Host, name: string): Promise<string> =>
  (await optionalAsset(host, 'smash_ahead_texts'))?.text(name) ?? words(host, `smash_${name}`);

const backgrounds = [false, true].map((premium) =>
  sceneView(premium ? 'SmashAhead/PremiumBg/scenePremiumBg.object' : 'SmashAhead/FreemiumBg/sceneFreemiumBg.object', {
    background: holder('background'),
  }),
);
const RewardRow = sceneView('SmashAhead/Arena/sceneRewardRow.object', {
  row: states('rewardRow', 'known', 'new'),
  icon: holder('rewardIcon'),
  caption: label('rewardTxt'),
});

interface Visit {
  readonly gameUid: string;
  readonly premium: boolean;
}
type ArenaResult = 'SUCCESS' | 'FAIL';

const Arena = popup(
  'SmashAhead/Arena/sceneSmashAheadArena@.object',
  {
    background: holder('backgroundHolder'),
    wall: states('wall', 'stands', 'falls'),
    wallRows: holder('wallRows'),
    ram: states('ram', 'rests', 'runs', 'cheers'),
    table: list('SmashAheadSideRewardsTable'),
    nothing: label('nothingTxt'),
    chest: states('treasure', 'waits', 'opens'),
    finalRewards: holder('finalRewards'),
    play: counted(button('playBtn'), 'Play'),
    grabAndGo: counted(button('grabAndGoBtn'), 'Grab_And_Go'),
    gems: counted(button('gemsBtn'), 'BuyGems'),
    info: counted(button('infoBtn'), 'ShowInfo'),
    close: counted(button('closeBtn')),
  },
  async (view, { gameUid, premium }: Visit, host) => {
    let game = emptyGame(premium);
    const viewState = new Observable<SmashAheadPlayState>('INITIAL');
    const stones = wall(host, view.wall, view.wallRows, view.ram);
    const [chance, purse, smashing] = [new Random(), host.get(wallet), host.get(isSmashing)];
    const session = host.get(Session);
    const { endsAt = Infinity } = host.get(smashGames).value ?? {};
    let close!: (result: ArenaResult | 'CLOSE') => void;
    const closed = new Promise<ArenaResult | 'CLOSE'>((done) => (close = done));

    view.play.enabled = view.grabAndGo.enabled = false; // until there is a stone to smash
    playMusic(host, 'SmashAhead/music');
    await build(host, backgrounds[Number(premium)]!, view.background);
    const icons = new Map<string, SceneNode>();
    const table = rows(host, view.table, RewardRow, (row, { id, value, isNew, hasUniqPresentationId: isDescribed }: SkuRewardItem, me) => {
      icons.set(id, row.icon);
      me.own(() => void icons.delete(id));
      row.row.state = isNew ? 'new' : 'known';
      return faceOf(value, { isDescribed, isShort: 'always' })(me, row); // what is special has a name
    });
    const showRewardsTable = (before: readonly Sku[] = game.rewards) => {
      const known = new Set(before.map((sku) => JSON.stringify(sku)));
      table.show(game.rewards.map((sku, i) => rewardItem(sku, !known.has(JSON.stringify(sku)), i)));
      view.nothing.visible = game.rewards.length === 0;
    };
    let treasure = host.child();
    let treasureShown = '';
    /** What lies behind the wall may change with every stone. */
    function showTreasure(): void {
      const key = JSON.stringify(game.finalRewards);
      if (key === treasureShown) return;
      treasureShown = key;
      treasure.end();
      const life = (treasure = host.child());
      life.start(() => showWon(life, view.finalRewards, game.finalRewards));
    }
    viewState.watch(host, (state) => {
      const mayPick = state === 'WAIT_FOR_PICK';
      if (mayPick) stones.highlight(game);
      stones.enable(game, mayPick ? game.activeLevel : undefined);
      view.play.enabled = mayPick;
      view.grabAndGo.enabled = mayPick && game.canGrabAndGo;
    });

    async function showPrizePopup({ pickedItemId, rewards }: SmashAheadPlayResponse, release: () => void): Promise<boolean> {
      const isWin = pickedItemId !== SmashAheadPickedItemId.GRAB_AND_GO;
      const name = isWin ? 'win' : 'grab_and_go';
      const main = isWin ? getMainReward(rewards) : undefined;
      const [title, subTitle, content] = await Promise.all(
        [`${name}_popup_title`, `${name}_popup_sub_title`, 'win_popup_collect_btn'].map((one) => written(host, one)),
      );
      return showWinningPopup(host, {
        title: title!,
        subTitle: subTitle!,
        // The server has paid already; the bar counts up when the coins arrive.
        collectBtn: { content: content!, clicked: release },
        premium: isWin,
        skuLayout: getAdditionalRewards(rewards, isWin),
        skuShortDescription: true,
        hideMainSku: !isWin,
        ...(main && { mainSku: main }),
      });
    }

    async function updateViewModelAndRefresh(answer: SmashAheadPlayResponse): Promise<void> {
      const next = answer.game ?? (await load());
      if (!next) throw new Error(`The server tells nothing of the game ${gameUid}`);
      const [before, level] = [game, game.activeLevel];
      game = next;
      await stones.smash(game, level);
      const raised = before.rewards.map((sku, i) => rewardItem(sku, false, i)).filter((item) => item.isMultipliable && item.isCountable);
      await stones.moveMultipliers(
        game,
        level,
        raised.flatMap(({ id }) => icons.get(id) ?? []),
      );
      showRewardsTable(before.rewards);
      showTreasure();
      if (game.isLastLevel) return openGame();
      if (game.isEndGame) return onShowVillainPopup();
      viewState.value = 'WAIT_FOR_PICK';
    }

    /**
     * One pick on the server, and what comes of it. The last one pays: it belongs to the session, so the player has the prize
     * even if the arena closes before they have seen it.
     */
    async function play(pickedItemId: string): Promise<void> {
      // Nothing is left to pick but the treasure, whatever the server calls it.
      const isTreasure = game.isLastLevel;
      const isLast =
        isTreasure || pickedItemId === SmashAheadPickedItemId.GRAB_AND_GO || pickedItemId === SmashAheadPickedItemId.BOMB_GIVE_UP;
      viewState.value = 'INITIAL';
      smashing.value = true;
      const release = host.own(purse.hold());
      const staying = host.child();
      view.close.enabled = !isLast;
      if (isLast) staying.on(back, () => {});
      const playing = orAskAgain(host, () => session.ask(SmashAheadServer.play, { gameUid, pickedItemId }));
      let isCollected = false;
      try {
        const answer = await host.wait(playing);
        if (answer.pickedItemId === SmashAheadPickedItemId.GRAB_AND_GO) {
          isCollected = await showPrizePopup(answer, release);
          close('SUCCESS');
        } else if (answer.pickedItemId === SmashAheadPickedItemId.BOMB_GIVE_UP) {
          close('SUCCESS');
        } else if (isTreasure) {
          view.ram.state = 'cheers';
          view.chest.state = 'opens';
          await host.delay(1100);
          isCollected = await showPrizePopup(answer, release);
          close('SUCCESS');
        } else {
          release();
          await updateViewModelAndRefresh(answer);
        }
      } catch (error) {
        if (host.ended) throw error;
        log.error('Error during play mini game', error);
        close('FAIL');
      } finally {
        release();
        staying.end();
        if (!host.ended) view.close.enabled = true;
        smashing.value = false;
        if (isLast && !isCollected)
          session.start(async (me) => showUnseenRewards(me, (await playing.catch(() => undefined))?.rewards ?? []));
      }
    }
    const grabAndGo = () => play(SmashAheadPickedItemId.GRAB_AND_GO);
    const giveUp = () => play(SmashAheadPickedItemId.BOMB_GIVE_UP);

    async function load(): Promise<SmashAheadGame | undefined> {
      return (await host.ask(SmashAheadServer.getGame, { gameUid })).game;
    }
    async function keepPlaying(): Promise<void> {
      let next = await load();
      for (let i = 0; next?.isEndGame && i < 10; i++) {
        await host.delay(1500); // the store has been paid, and tells the game in a moment
        next = await load();
      }
      if (!next) return close('FAIL');
      if (next.isEndGame) {
        await host.show(OnItsWayPopup);
        return close('CLOSE');
      }
      game = next;
      await openGame();
    }
    async function onGrabAndGo(): Promise<void> {
      viewState.value = 'WAIT_FOR_CONTINUE';
      if ((await host.show(GrabAndGoPopup, game)) === 'QUIT') await grabAndGo();
      viewState.value = 'WAIT_FOR_PICK';
    }
    async function onShowVillainPopup(): Promise<void> {
      viewState.value = 'WAIT_FOR_CONTINUE';
      const result = await host.show(VillainPopup, { ...game, endsAt });
      if (result === 'OVER') return; // the player reads that next
      if (result === 'KEEP_PLAYING') await keepPlaying();
      else if (result === 'QUIT') await (game.canGrabAndGo ? grabAndGo() : giveUp());
      else close('FAIL');
    }

    async function openGame(): Promise<void> {
      await showInitialGame(game, {
        finalTransition: () => stones.fall(),
        wallTransition: () => host.delay(250),
        addSteps: () => (game.isLastLevel ? undefined : stones.lay(game, !game.isEndGame)),
        finalReward: () => play(game.finalItemId || (game.levels.at(-1)?.items[0]?.id ?? '')),
        recovery: () => host.delay(500),
        villain: onShowVillainPopup,
        purchase: () => void (view.ram.state = 'cheers'),
        async preview() {
          stones.greetSafeRows(game);
          stones.highlight(game);
          await stones.appear(game);
          viewState.value = 'WAIT_FOR_PICK';
        },
      });
    }

    if (endsAt < Infinity)
      host.on(at(endsAt), async () => {
        await reaches(host, smashing, (isBusy) => !isBusy); // a stone that is being smashed is smashed first
        await host.show(OverPopup);
        close('CLOSE');
      });
    host.on(stones.picked, play);
    host.on(view.play.tapped, () => {
      const stone = chance.pick(game.levels[game.activeLevel]?.items ?? []);
      return stone && play(stone.id);
    });
    host.on(view.grabAndGo.tapped, onGrabAndGo);
    host.on(view.gems.tapped, () => host.ask(GlimStore.open, { tab: 'GEMS' }));
    host.on(view.info.tapped, () => {
      logEvent(host, 'SMASH_AHEAD_INFO_PAGE_OPENED', {});
      return host.ask(FeatureInfo.open, {
        title: words(host, 'smash_title'),
        theme,
        dynamicAssetTag: infoPagesTag,
        staticAssetsTag: infoPagesTag,
      });
    });
    host.on(view.close.tapped, () => close('CLOSE'));

    const found = await load();
    if (!found) return 'FAIL' as const;
    game = found;
    showRewardsTable();
    showTreasure();
    host.start(async () => {
      if (game.isLastLevel) await stones.lay(game, false); // it falls before their eyes
      if (game.activeLevel > 0 && !game.isEndGame && !game.isLastLevel) await host.show(RecoveryPopup);
      await openGame();
    });
    return closed;
  },
  { showing: { snapshot: true } },
);

/** Opens the oldest game that waits for the player. */
export const openArena = sessionVisit(async (host) => {
  const answer = await busy(host, async (me) => ({ state: await me.get(smashGames).refresh() }));
  if (!answer) return; // the player has read why
  const [next] = answer.state?.games ?? [];
  if (!next) await host.show(SimplePopup);
  else if ((await host.show(Arena, next)) === 'FAIL') await showErrorPopup(host, { line: 'smash_failed' });
  await host.get(smashGames).refresh();
});
