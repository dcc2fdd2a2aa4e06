import { cells } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, reelStands, set, tap, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { int } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const coins = [12, 13] as const;
export const scene = 'slot/popups/teamSelection/scene.object';
const secondTeam = 'frogs';
/** Each team has its fan beside the reels, and its own greeting. */
export const fans = ['emotions', `emotion_${secondTeam}`] as const;
const greetings = ['welcome', `welcome_sound_${secondTeam}`] as const;

/** 0 until the player has chosen, then 1 or 2. It is kept with their settings. */
const choiceOf = ({ host }: Slot) => host.get(saved({ team_477: int }));
export const isSecondTeam = (m: Slot): boolean => choiceOf(m).team_477 === 2;
const fan = (m: Slot) => fans[Number(isSecondTeam(m))]!;

export const teamWelcome: Step<Slot> = (m) => playSound(greetings[Number(isSecondTeam(m))]!);
const showFan: Step<Slot> = (m) => fans.map((each) => set(each, each === fan(m) ? 'show' : 'hide'));

const items = [0, 1].map((team) => `${scene}.item_${team}`);
const choose: Step<Slot> = locked(
  withPopup(scene, [
    par(play(`${scene}.popup`, 'show'), (m: Slot) => tap(items, (team) => void (choiceOf(m).team_477 = team + 1))),
    teamWelcome,
    (m) => par(...items.map((item, team) => play(item, team === Number(isSecondTeam(m)) ? 'chosen' : 'left'))),
    wait(500),
  ]),
  showFan,
);

/** The player is asked once, and may change sides by a tap on the fan. */
export const teams = feature({
  play: {
    init: () => showFan,
    idleEntered: (_, m) => choiceOf(m).team_477 === 0 && choose,
    duringReelsStop: (spin, m) => par(...cells(spin, ...coins).map((cell) => [reelStands(cell), play(fan(m), 'hop')])),
    duringWinLines: ({ win, bet }, m) => win > 0 && play(fan(m), win < 3 * bet ? 'clap' : 'cheer'),
  },
  brings: {
    buttons: { btn_team: choose },
    sounds: { [greetings[0]]: '477/quack', [greetings[1]]: '477/croak' },
  },
});
