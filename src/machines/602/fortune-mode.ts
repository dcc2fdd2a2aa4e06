import { cells, type Spin } from '../../machine/answer.ts';
import { entry } from '../../machine/entries.ts';
import { swap } from '../../machine/kit/stops.ts';
import { feature } from '../../machine/machine.ts';
import { play, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

/** The ante-bet that switches it on, and the feature by which answers know the spins that were played so. */
export const fortune = { key: 'fortune', featureName: 'FortuneMode', eligibleId: 602, otherId: 1 } as const;
export const [regularModeLines, fortuneModeLines] = [40, 80];

export const fortuneModeReelIdsPerReelEngine = { 0: [1, 2, 3] } as const;
/** Symbols turn to gold, and pay as they are. */
export const regularModeToFortuneModeIconIdMap: Readonly<Record<number, number>> = { 2: 30, 3: 31, 4: 32 };

export const framePath = 'slot/popups/fortuneModeFrame/scene@.object';
const [root, timer, channel] = ['fortune_mode', 'timer_iconsReplace', 'FortuneModeFeature'] as const;
export const fortuneButton = 'btn_fortune';

const reels = fortuneModeReelIdsPerReelEngine[0] as readonly number[];
const isShown = entry('isFortuneModeShown', false);

/** At the bet that the player has chosen. */
export const isFortuneMode = ({ smartBet }: Slot): boolean => smartBet.currentBet.antebetModels.some(({ key }) => key === fortune.key);
/** A server that names no feature still tells what was paid. */
const wasFortuneMode = ({ eligibleFeatureId, bet, baseBet }: Spin): boolean =>
  eligibleFeatureId ? eligibleFeatureId === fortune.eligibleId : bet > baseBet;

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

/** For less than twice the bet, twice as many lines are played. */
export const fortuneMode = feature({
  play: {
    init: (_, m) => [set(fortuneButton, m.smartBet.antebetKeys.includes(fortune.key) ? 'offered' : 'gone'), setFrame],
    betChosen: () => setFrame,
    duringReelsStart: setFakeReels,
    idleEntered: () => setFrame,
  },
  takes: Object.values(regularModeToFortuneModeIconIdMap),
  brings: {
    panel: { linesPlayed: (m) => (isFortuneMode(m) ? fortuneModeLines : regularModeLines) },
    stops: [
      swap(regularModeToFortuneModeIconIdMap, {
        when: wasFortuneMode,
        fields: [0],
        cells: (spin) =>
          cells(spin, ...Object.keys(regularModeToFortuneModeIconIdMap).map(Number)).filter(({ reel }) => reels.includes(reel)),
      }),
    ],
    resources: { [root]: { path: framePath, holderId: 'feature_holder' } },
    buttons: { [fortuneButton]: (m) => void m.smartBet.setAntebet(fortune.key, !isFortuneMode(m)) },
  },
});
