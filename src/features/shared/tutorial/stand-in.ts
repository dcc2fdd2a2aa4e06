import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { isOn, onlyFor } from '../../../stand-in/flags.ts';
import { bundle, grant, item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { ON_BOARDING } from './api.ts';
import { furthest } from './model.ts';
import { type Progress, TutorialServer, welcomeBundle } from './server.ts';

export const tutorialsOf = keeps('tutorials', () => ({ scenario: 'DEFAULT' as 'DEFAULT' | 'SHORT', all: [] as Progress[] }));

/** For stories: the player has been shown round already. */
export const hasSeen =
  (...types: readonly string[]) =>
  (player: Player): void =>
    void tutorialsOf(player).all.push(...types.map((tutorialType) => ({ tutorialType, position: 0, isCompleted: true })));

const welcomeBonus = [item(SkuId.COINS, 250_000)];
bundle(welcomeBundle.id, welcomeBonus);

// Who has come by a link and found their way alone needs no guide.
onlyFor(segments.ON_BOARDING_TUTORIAL, ({ level }) => level < 5);

export const tutorialStandIn = standIn(TutorialServer, {
  tutorials: (player) => ({ tutorials: tutorialsOf(player).all, scenario: tutorialsOf(player).scenario }),
  process(player, progress) {
    const known = tutorialsOf(player);
    const before = known.all.find(({ tutorialType }) => tutorialType === progress.tutorialType);
    known.all = [...known.all.filter((one) => one !== before), furthest(before, progress)];
    if (!before && progress.tutorialType === ON_BOARDING && isOn(player, segments.ON_BOARDING_TUTORIAL)) grant(player, welcomeBonus);
    return {};
  },
});
