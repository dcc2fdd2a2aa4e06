import { cells, type Spin } from '../../machine/answer.ts';
import { entry } from '../../machine/entries.ts';
import { swap } from '../../machine/kit/stops.ts';
import { feature } from '../../machine/machine.ts';
import { play, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';
import { type Antebet, isAntebetOn } from '../../store/bets/api.ts';

export const [regularModeLines, fortuneModeLines] = [40, 80];

export const fortuneModeReelIdsPerReelEngine = { 0: [1, 2, 3] } as const;
/** Symbols turn to gold, and pay as they are. */
export const regularModeToFortuneModeIconIdMap: Readonly<Record<number, number>> = { 2: 30, 3: 31, 4: 32 };

export const framePath = 'slot/popups/fortuneModeFrame/scene@.object';
const [root, timer, channel] = ['fortune_mode', 'timer_iconsReplace', 'FortuneModeFeature'] as const;
export const fortuneButton = 'btn_fortune';

const reels = fortuneModeReelIdsPerReelEngine[0] as readonly number[];
const isShown = entry('isFortuneModeShown', false);

/** The ante-bet that switches it on. Servers name it as they like, and events may offer others beside it. */
const isFortune = ({ key, featureName }: Antebet, { smartBet }: Slot): boolean =>
  /fortune/i.test(`${key} ${featureName}`) || smartBet.antebets.length === 1;
const fortuneOffered = (m: Slot): Antebet | undefined => m.smartBet.antebets.find((antebet) => isFortune(antebet, m));
/** At the bet that the player has chosen. */
const isFortuneMode = (m: Slot): boolean =>
  m.smartBet.currentBet.antebetModels.some((antebet) => isAntebetOn(antebet) && isFortune(antebet, m));

/** The symbols on the reels change as the frame lights up, or goes out. */
const setViewReels: Step<Slot> = (m) => {
  const into = isFortuneMode(m) ? regularModeToFortuneModeIconIdMap : {};
  return cells(m.spin, ...Object.keys(regularModeToFortuneModeIconIdMap).map(Number))
    .filter(({ reel, field }) => field === 0 && reels.includes(reel))
    .map((cell) => {
      const icon = m.spin.fields[0]![cell.reel]![cell.line]!;
      return replaceIcon(cell, into[icon] ?? icon);
    });
};

const setFrame: Step<Slot> = (m) => {
  const isOn = isFortuneMode(m);
  if (m.entries.get(isShown) === isOn) return undefined;
  m.entries.set(isShown, isOn);
  m.beside(channel, [
    set(fortuneButton, isOn ? 'on' : 'off'),
    set(root, isOn ? 'show' : 'hide'),
    play(`${root}.${timer}`, 'play'),
    setViewReels,
  ]);
  return m.channels.finished(channel);
};

/** What runs past is golden, too. */
const setFakeReels = (spin: Spin, m: Slot): Step<Slot> =>
  isFortuneMode(m) &&
  (() =>
    m.screen.updateFakeIcons(
      0,
      spin.strips[0]!.map((strip, reel) =>
        reels.includes(reel) ? strip.map((icon) => regularModeToFortuneModeIconIdMap[icon] ?? icon) : strip,
      ),
    ));

const toGold = swap(regularModeToFortuneModeIconIdMap, {
  fields: [0],
  cells: (spin) => cells(spin, ...Object.keys(regularModeToFortuneModeIconIdMap).map(Number)).filter(({ reel }) => reels.includes(reel)),
});

/** For less than twice the bet, twice as many lines are played. */
export const fortuneMode = feature({
  play: {
    init: (_, m) => [set(fortuneButton, fortuneOffered(m) ? 'offered' : 'gone'), setFrame],
    betChosen: () => setFrame,
    duringReelsStart: setFakeReels,
    idleEntered: () => setFrame,
  },
  takes: Object.values(regularModeToFortuneModeIconIdMap),
  brings: {
    panel: { linesPlayed: (m) => (isFortuneMode(m) ? fortuneModeLines : regularModeLines) },
    stops: [(icons, spin, field, m) => (isFortuneMode(m) ? toGold(icons, spin, field) : icons)],
    resources: { [root]: { path: framePath, holderId: 'feature_holder' } },
    buttons: {
      [fortuneButton]: (m) => {
        const offered = fortuneOffered(m);
        if (offered) m.smartBet.setAntebet(offered.key, !isFortuneMode(m));
      },
    },
  },
});
