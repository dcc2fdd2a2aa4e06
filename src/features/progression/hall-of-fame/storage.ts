import { perSession } from '../../../runtime/host.ts';
import { int, list } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Signal } from '../../../runtime/signal.ts';
import { isActivePromoChallenge, SeasonalChallenge } from './model.ts';

const Saved = saved({
  HallOfFamePromoChallenges: list(SeasonalChallenge),
  HallOfFameTooltipsToShow: list(int),
  HallOfFameBannersShown: list(int),
  HallOfFameCountersShown: list(int),
});

/** The limited challenges that this device has heard of. */
export const promoChallenges = perSession((session) => {
  const store = session.get(Saved);
  const changed = new Signal();
  const setChallenges = (all: readonly SeasonalChallenge[]) => {
    store.HallOfFamePromoChallenges = [...all];
    changed.emit();
  };
  return {
    changed,
    getPromoChallenges: (): readonly SeasonalChallenge[] => store.HallOfFamePromoChallenges,
    getSavedActive: () => store.HallOfFamePromoChallenges.filter(isActivePromoChallenge),
    setChallenges,
    setStatus(status: SeasonalChallenge['status'], milestones: readonly number[]) {
      const all = store.HallOfFamePromoChallenges;
      if (!all.some(({ milestoneConfigId }) => milestones.includes(milestoneConfigId))) return;
      setChallenges(all.map((one) => (milestones.includes(one.milestoneConfigId) ? { ...one, status } : one)));
    },
  };
});

/** So many ids are enough: the older ones belong to seasons that are over. */
const most = 200;
const including = (all: readonly number[], id: number) => (all.includes(id) ? [...all] : [...all, id].slice(-most));

/** What the player has been told, by the milestones' ids. */
export const notificationStorage = perSession((session) => {
  const store = session.get(Saved);
  const countersChanged = new Signal();
  return {
    countersChanged,
    getTooltipsToShow: (): readonly number[] => store.HallOfFameTooltipsToShow,
    saveTooltipToShow(milestone: number) {
      store.HallOfFameTooltipsToShow = including(store.HallOfFameTooltipsToShow, milestone);
    },
    removeTooltipsToShow(milestones: readonly number[]) {
      store.HallOfFameTooltipsToShow = store.HallOfFameTooltipsToShow.filter((one) => !milestones.includes(one));
    },
    isAllTimeBannerShown: (challengeId: number) => store.HallOfFameBannersShown.includes(challengeId),
    saveAllTimeBannerShown(challengeId: number) {
      store.HallOfFameBannersShown = including(store.HallOfFameBannersShown, challengeId);
    },
    isCounterShown: (milestone: number) => store.HallOfFameCountersShown.includes(milestone),
    saveCounterShown(milestone: number) {
      store.HallOfFameCountersShown = including(store.HallOfFameCountersShown, milestone);
      countersChanged.emit();
    },
  };
});
