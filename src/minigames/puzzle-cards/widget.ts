/** The puzzles at the side of a machine, each while its hero has one or rests. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Theme } from '../../framework/look/theme.ts';
import { busy } from '../../framework/popups/busy.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { build, fetchAssets, sceneView, states } from '../../framework/views/view.ts';
import { showFeatureWidget, type WidgetState } from '../../framework/widgets/widget.ts';
import { clock, countdown, roughTimeWithSeconds } from '../../runtime/clock.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Observable, stateSwitch } from '../../runtime/observable.ts';
import { latest, shared } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { HeroGames } from '../hero-games/api.ts';
import { PuzzleCardGame } from './api.ts';
import { themeOfPuzzle } from './look.ts';
import { type Puzzle, puzzles } from './puzzles.ts';
import { PuzzleServer } from './server.ts';

const Logo = sceneView('puzzlegame_widget/sceneLogo.object', { skin: states('puzzleLogo', ...puzzles.map(({ skinType }) => skinType)) });

interface WidgetModel {
  /** When the hero has rested; 0 when there is a game to play. */
  readonly restsUntil: number;
}

/** All widgets are filled at the same moments, from one answer. */
const openGames = perSession((session) => shared(session, (me) => me.ask(PuzzleServer.games)));

/**
 * A game that was left can be played at any time, whatever the hero says. Nothing where the player hasn't met them. Without the
 * list of games the hero alone decides.
 */
async function loadHero(host: Host, { heroId, gameType }: Puzzle): Promise<WidgetModel | undefined> {
  const [hero, open] = await Promise.all([host.ask(HeroGames.getInfo, { heroId }), host.attempt(host.get(openGames)())]);
  if (hero?.activatable || open?.games.some((game) => game.gameType === gameType)) return { restsUntil: 0 };
  return hero?.inCooldown ? { restsUntil: hero.activationTime } : undefined;
}

function puzzleWidget(host: Host, puzzle: Puzzle): Promise<unknown> {
  const { heroId, gameType, skinType, widgetType: type } = puzzle;
  const model = new Observable<WidgetModel | undefined>(undefined);
  const state = new Observable<WidgetState | false>(false);
  const refresh = latest(host, async (me) => void (model.value = await loadHero(me, puzzle)));

  stateSwitch(host, model, (me, now) => {
    if (!now) return void (state.value = false);
    const ready = { status: words(me, 'puzzle_ready'), frame: 'shining', dot: true };
    const tick = (left: number) => void (state.value = left > 0 ? { status: roughTimeWithSeconds(left) } : ready);
    countdown(me, { to: () => now.restsUntil, tick });
  });

  const open = shared(host, async (_, place: Host) => {
    // Read anew: the hero may have rested since, or begun a game elsewhere.
    const now = await busy(place, (me) => loadHero(me, puzzle));
    if (!now) return;
    if (now.restsUntil > clock.now())
      await place.show(GenericPopup, {
        title: words(place, `puzzle_title_${skinType}`),
        lines: [words(place, 'puzzle_rests'), roughTimeWithSeconds(now.restsUntil - clock.now())],
        buttons: [words(place, 'popups_btnName_Ok')],
        picture: 'ui/clock',
      });
    else await place.ask(PuzzleCardGame.activateWithRestore, { gameType, gameId: '', heroGameId: heroId });
    await refresh();
  });
  const logo = async (me: Host, into: SceneNode) => void ((await build(me, Logo, into)).skin.state = skinType);
  const theme: Theme = themeOfPuzzle[skinType];
  showFeatureWidget(host, { type, title: `puzzle_title_${skinType}`, logo, theme, open }, state);
  host.on(HeroGames.stateUpdated, () => refresh());
  return refresh();
}

export async function widgets(host: Host): Promise<void> {
  if (await fetchAssets(host, 'puzzlegame_widget')) await Promise.all(puzzles.map((puzzle) => puzzleWidget(host, puzzle)));
}
