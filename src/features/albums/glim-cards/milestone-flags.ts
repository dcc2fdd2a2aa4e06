/** Where a milestone stands on the player's way. */
export interface MilestoneFlags {
  readonly isAchieved: boolean;
  readonly isLastAchieved: boolean;
  readonly isNextToAchieve: boolean;
}

/** Of so many milestones in rising order, of which the first `reached` are done. */
export const flagsAt = (i: number, reached: number): MilestoneFlags => ({
  isAchieved: i < reached,
  isLastAchieved: i === reached - 1,
  isNextToAchieve: i === reached,
});

/** Refuses a milestone that contradicts itself or is missing, by the name of what is wrong. */
export function checkMilestone(dto: object | undefined, id: number, { isAchieved, isLastAchieved, isNextToAchieve }: MilestoneFlags): void {
  const wrong = (argument: string) => new TypeError(`Milestone ${id} contradicts itself or is missing: ${argument}`);
  if (!dto) throw wrong('dto');
  if (isNextToAchieve && (isAchieved || isLastAchieved)) throw wrong('isNextToAchieve');
  if (isLastAchieved && !isAchieved) throw wrong('isLastAchieved');
}
