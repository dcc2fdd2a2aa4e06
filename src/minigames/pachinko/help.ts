/** What explains the game, and the question whether a new board is played now. */

import { FeatureInfo, featureInfoSkin, infoPages } from '../../features/shared/feature-info/api.ts';
import { Tutorials } from '../../features/shared/tutorial/api.ts';
import { hasFlag } from '../../framework/feature.ts';
import { popup } from '../../framework/popups/popup.ts';
import { rulesPage } from '../../framework/toolkit/info-pages.ts';
import { tutorial, type TutorialStep } from '../../framework/tutorial/tutorial.ts';
import { closes, counted, fetchAssets, label, states } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { plural, words } from '../../runtime/words.ts';
import type { PachinkoBoard } from './board.ts';
import { isGoldenPegsAvailable, isNetBoosterAvailable, type PachinkoGameModel, type PlayOrPostponeModel } from './model.ts';
import { festival, volcano } from './theme.ts';

const log = logger('CreatePachinkoViewsCommand');
const infoLog = logger('PachinkoGameController', Category.FEATURE);

// --- the hot board ------------------------------------------------------------------------------------------------

const HEAT_TUTORIAL_TYPE = 'PACHINKO_HEAT';
const HeatTutorial = popup('PachinkoTutorials/sceneHeatTutorial@.object', { ok: closes('okBtn', 'OK') }, (_view, isMade: () => void) =>
  isMade(),
);

/** Once for each player. */
export async function showHeatTutorial(host: Host): Promise<void> {
  const isAvailable = await host.ask(Tutorials.has, HEAT_TUTORIAL_TYPE);
  if (!isAvailable) return log.info(`Heat tutorial available = ${isAvailable}, cancellation requested = false.`);
  const isSeen = () => host.start((me) => me.ask(Tutorials.proceed, { tutorialType: HEAT_TUTORIAL_TYPE, token: host.signal }));
  await host.show(HeatTutorial, isSeen);
}

/** The shield and the golden pegs are pointed out when the player could use them. */
export async function showBoardTutorials(host: Host, game: PachinkoGameModel): Promise<void> {
  const once = async (type: string, ...steps: readonly TutorialStep[]) => void (await tutorial(host, type, 'Remote', steps));
  if (isGoldenPegsAvailable(host, game)) await once('PACHINKO_GOLDEN_PEGS', { text: words(host, 'pachinko_tutorial_pegs') });
  if (!isNetBoosterAvailable(host, game) || !game.netBoosterPurchaseAvailable) return;
  const finger = { finger: 'boosterBtn', highlight: ['booster'] };
  if (hasFlag(host, 'pachinkoNetBoosterAdditionalTutorial'))
    await once('PACHINKO_NET_BOOSTER_ADDITIONAL', { text: words(host, 'pachinko_tutorial_net_again'), ...finger });
  else await once('PACHINKO_NET_BOOSTER', { text: words(host, 'pachinko_tutorial_net'), ...finger });
}

// --- how it is played ---------------------------------------------------------------------------------------------

const pagesTag = 'PachinkoGameInfoPages';
const skins = { REGULAR: 'PachinkoInfo', HEAT: 'PachinkoHeatInfo' } as const;
const rule = (host: Host, icon: string, key: string) => ({ icon: `${pagesTag}/${icon}`, text: words(host, `pachinko_rule_${key}`) });

export const howToPlay = [
  featureInfoSkin({ skinId: skins.REGULAR, theme: festival }),
  featureInfoSkin({ skinId: skins.HEAT, theme: volcano }),
  infoPages(pagesTag, (host) => [
    rulesPage(rule(host, 'basket', 'drop'), rule(host, 'cup', 'cups'), rule(host, 'ball-red', 'red')),
    rulesPage(rule(host, 'drum', 'drum'), rule(host, 'lantern', 'lanterns')),
    rulesPage(rule(host, 'peg', 'pegs'), rule(host, 'net', 'net')),
  ]),
];

export async function showInfo(host: Host, { view }: PachinkoBoard, game: PachinkoGameModel): Promise<void> {
  view.info.enabled = false;
  try {
    if (!(await fetchAssets(host, pagesTag))) return infoLog.info('Pachinko info pages loading error');
    await host.ask(FeatureInfo.open, {
      skinId: skins[game.boardType],
      title: words(host, 'pachinko_title'),
      staticAssetsTag: pagesTag,
      skipMissingPages: true,
    });
  } finally {
    if (!view.info.isDisposed) view.info.enabled = true;
  }
}

// --- now or later -------------------------------------------------------------------------------------------------

export const PlayOrPostpone = popup(
  'PachinkoPlayOrPostpone/scenePlayOrPostpone@.object',
  {
    balls: states('extraBalls', 'withExtraBalls', 'withoutExtraBalls'),
    jackpotBalls: label('jackpotBallsTxt'),
    jackpotBallsExtra: label('jackpotBallsExtraTxt'),
    line: label('lineTxt'),
    play: counted(closes('playBtn', 'PLAY')),
    postpone: counted(closes('postponeBtn', 'POSTPONE')),
  },
  (view, { jackpotBalls, jackpotBallsExtra, hasUpgrade }: PlayOrPostponeModel, host) => {
    view.line.text = plural(host, 'pachinko_new_board_line_{0}', jackpotBalls + jackpotBallsExtra);
    view.jackpotBalls.text = String(jackpotBalls);
    view.jackpotBallsExtra.text = `+${jackpotBallsExtra}`;
    view.balls.state = hasUpgrade ? 'withExtraBalls' : 'withoutExtraBalls';
  },
);
