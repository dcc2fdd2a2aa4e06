import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { missionsOf, type Settings } from '../../machine/kit/missions.ts';

export const settings: Settings = {
  icon: 12,
  missions: {
    1: { spins: 12, icons: 4, prize: 3 },
    2: { spins: 10, icons: 6, prize: 10 },
    3: { spins: 8, icons: 8, prize: 40 },
  },
};

/** Sheets of music are to be collected. */
export const { choice, mission, missionIn, isOnMission, modes } = missionsOf({
  ...settings,
  reach: flyCopies,
  chosenTexts: ({ currentProgress, missionIconsCount }) => ({ txt_collect: `${currentProgress} / ${missionIconsCount}` }),
});
