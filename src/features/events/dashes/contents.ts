import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import type { DashPointsState } from '../../../store/dash-points/api.ts';
import { isArenaOpen } from './api.ts';
import { challenges, shownChallenges } from './challenges/challenges.ts';
import type { Challenges } from './challenges/model.ts';
import { dashesPass } from './server.ts';

interface Contents {
  readonly missions: Challenges | undefined;
  readonly pass: DashPointsState | undefined;
}
/** What there is in the arena: on a day without missions, the prizes of the season. */
export const arenaContents = perSession((session) => {
  const contents = new Observable<Contents>({ missions: undefined, pass: undefined });
  session.get(shownChallenges).watch(session, (missions) => void (contents.value = { ...contents.value, missions }));
  session.get(dashesPass).watch(session, (pass) => void (contents.value = { ...contents.value, pass }));
  return contents;
});
export const isEmpty = ({ missions, pass }: Contents): boolean => !missions && !pass;

/** The daily treats lie in the arena while there is one. */
export async function tellWhetherOpen(host: Host): Promise<void> {
  const isOpen = host.get(isArenaOpen);
  host.own(() => void (isOpen.value = false));
  await Promise.all([host.attempt(host.ask(challenges)), host.attempt(host.ask(dashesPass))]);
  host.get(arenaContents).watch(host, (contents) => void (isOpen.value = !isEmpty(contents)));
}
