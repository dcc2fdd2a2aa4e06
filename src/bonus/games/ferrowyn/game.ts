import { themes } from '../../../framework/look/theme.ts';
import { collectCoins } from '../../../framework/motion/coins.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { InfoPages, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { resolveTutorialService } from '../../../framework/tutorial/progress.ts';
import { back, IRemoteAssetsHandler } from '../../../framework/views/view.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { sum } from '../../../runtime/numbers.ts';
import { after } from '../../../runtime/signal.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { PaymentPopups } from '../../../store/api.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { BoosterRewards } from '../../../store/rewards/api.ts';
import type { RoundKind, TapsGameFinishModel, TapsGamePlayModel, TapsGameStartFlowData } from './model.ts';
import { TapsGameTransition } from './premium.ts';
import { playRound } from './round.ts';
import { TapsGameServer } from './server.ts';
import { TapsGameView, tapsParts } from './view.ts';

const log = logger('TapsGame', Category.FEATURE);

const assets = { first: 'ferrowyn_game_2_0', premium: 'ferrowyn_game_2_0_premium' };
const assetSeconds = 60;

async function requestAssets(host: Host, tag: string): Promise<boolean> {
  log.info(`Request assets for tag: ${tag} with timeout: ${assetSeconds}`);
  const late = host.next(after(assetSeconds * 1000)).then(() => false);
  const haveCome = await host.wait(Promise.race([host.get(IRemoteAssetsHandler).request(tag), late]));
  if (!haveCome) log.error(`Assets for tag ${tag} weren't loaded`);
  return haveCome;
}
const downloadAssets = async (host: Host, roundType: TapsGameStartFlowData['roundType']): Promise<boolean> =>
  (await requestAssets(host, assets.first)) && (roundType === 'PLAY_FREEMIUM' || requestAssets(host, assets.premium));

async function preparePlayData(host: Host, guid: string, round: RoundKind): Promise<TapsGamePlayModel> {
  const model = await host.ask(TapsGameServer.start, { guid, round });
  const tiles = Object.values(model.initTiles);
  for (const line of [
    `Taps queue length: ${model.rewards.length}`,
    `Game time: ${model.gameTime}`,
    `Inner circle time: ${model.extraTime}`,
    `Jackpot value: ${model.jackpotValue}`,
    `Init tiles count: ${tiles.length > 0 ? sum(tiles.map(({ length }) => length)) : null}`,
  ])
    log.info(line);
  return model;
}

function logFinish(finish: TapsGameFinishModel, taps: number): void {
  const { totalCoinsWinValue, totalGemsWinValue, totalJackpotWinValue, finalPopupType, isPremiumRoundOnUs } = finish;
  log.info(
    [
      `Total coins win: ${totalCoinsWinValue}`,
      `Total gems win: ${totalGemsWinValue}`,
      `Total jp win: ${totalJackpotWinValue}`,
      `Cap data: ${finalPopupType}`,
      `Free premium round: ${isPremiumRoundOnUs}`,
      `Taps count: ${taps}`,
    ].join('\n'),
  );
}

const showInfo = (host: Host) =>
  host.show(InfoPages, {
    title: words(host, 'taps_info_title'),
    theme: themes.ruby,
    tabs: [
      {
        pages: [
          rulesPage(
            { icon: `${assets.first}/drum`, text: words(host, 'taps_info_hit') },
            { icon: `${assets.first}/sphere`, text: words(host, 'taps_info_tiles') },
            { icon: `${assets.first}/lion`, text: words(host, 'taps_info_jackpot') },
          ),
        ],
      },
    ],
  });

async function tutorial(host: Host): Promise<void> {
  const service = resolveTutorialService(host, 'FerrowynTapGameTutorial', 'Local', 1);
  if (!(await service.hasTutorial())) return;
  await service.processStep(1);
  await showInfo(host);
}

interface TapsGameProps {
  readonly start: TapsGameStartFlowData;
  /** Of the round to begin with, or of the one that is over. */
  readonly model: TapsGamePlayModel;
}

/** A drum that is hit as often as possible while the time runs. A second round, on a golden one, is for sale. */
const TapsGame = popup(
  'TappingGame/Ferrowyn/MiniGame/scene@.object',
  tapsParts,
  async (nodes, { start, model }: TapsGameProps, host) => {
    const { guid, roundType, transitionData } = start;
    const view = new TapsGameView(host, nodes);
    nodes.timer.visible = false;
    host.on(nodes.info.tapped, () => showInfo(host));

    /** When the player leaves, or the server has not counted it, the round waits for the next visit. */
    async function play(round: TapsGamePlayModel, kind: RoundKind): Promise<TapsGameFinishModel | 'LEFT' | 'FAILED'> {
      const taps = await playRound(host, view, round);
      if (taps === undefined) return 'LEFT';
      const session = host.get(Session); // it pays also those who are gone by then
      const finish = await busy(host, () =>
        session.ask(TapsGameServer.finish, { guid, taps, round: kind }).finally(() => void session.get(wallet).confirm()),
      );
      if (!finish) return 'FAILED';
      logFinish(finish, taps);
      await view.showFinish(finish);
      await collect(finish);
      return finish;
    }
    async function collect({ totalGemsWinValue }: TapsGameFinishModel): Promise<void> {
      await host.choice({ collect: nodes.finish.tapped, back });
      await collectCoins(host, nodes.finalCoins, async () => true);
      if (totalGemsWinValue > 0) await host.wait(host.get(secondCurrencies).refreshBalance('SILENT').catch(host.report));
      await view.hideFinishPopup();
    }
    async function playPremium(round: TapsGamePlayModel) {
      await view.showTransition(round);
      const finish = await play(round, 'PREMIUM');
      if (typeof finish === 'string') return finish;
      await host.ask(BoosterRewards.refresh);
      return 'OVER' as const;
    }

    if (roundType === 'PLAY_PREMIUM') return playPremium(model);
    if (roundType === 'TRANSITION') {
      await view.showTransitionRestoring(model, transitionData!.finish);
      await host.choice({ goOn: nodes.finish.tapped, back });
      await view.hideFinishPopup();
    } else host.start(tutorial);
    const first = roundType === 'TRANSITION' ? transitionData!.finish : await play(model, 'FREEMIUM');
    if (typeof first === 'string') return first;
    if (!(await requestAssets(host, assets.premium))) {
      await showErrorPopup(host);
      return 'FAILED';
    }
    const wantsMore = await host.run(async (me) => {
      if (!first.isPremiumRoundOnUs) {
        me.publish(PaymentPopups.opened, 'FERROWYN_2_PREMIUM');
        me.own(() => host.publish(PaymentPopups.closed, 'FERROWYN_2_PREMIUM'));
      }
      return me.show(TapsGameTransition, { guid, finish: first });
    });
    if (!wantsMore) return 'OVER';
    const second = await busy(host, (me) => preparePlayData(me, guid, 'PREMIUM'));
    return second ? playPremium(second) : 'FAILED';
  },
  { showing: 'empty', back: false },
);

/** From the first picture to the last coin. What fails is told and ends it, and the game waits on the server. */
export async function playTapsGame(host: Host, start: TapsGameStartFlowData): Promise<void> {
  if (!(await downloadAssets(host, start.roundType))) return;
  const { guid, roundType, transitionData } = start;
  const model =
    roundType === 'TRANSITION'
      ? transitionData?.roundRewards
      : await busy(host, (me) => preparePlayData(me, guid, roundType === 'PLAY_PREMIUM' ? 'PREMIUM' : 'FREEMIUM'));
  if (model) await host.show(TapsGame, { start, model });
}
