import { flag, list, must, num, type Of, text } from '../../../runtime/record.ts';

/** A player in a list of the matching screen. */
export const MatchingInvitation = {
  userId: must(text),
  userName: text,
  userAvatarUrl: text,
  /** Where the server knows them from. "guest": they play without an account. */
  domain: (raw: unknown, at?: string) => text(raw, at) || 'unknown',
  online: flag,
  /** They may be invited: they have the feature, and room for another partner. */
  eligible: flag,
  alreadyPlaying: flag,
};
export type MatchingInvitation = Of<typeof MatchingInvitation>;

export const MatchingAllInvitations = { in: list(MatchingInvitation), out: list(MatchingInvitation) };
export type MatchingAllInvitations = Of<typeof MatchingAllInvitations>;
export const guestsOf = ({ in: received }: MatchingAllInvitations): MatchingInvitation[] =>
  received.filter(({ domain }) => domain === 'guest');

export const MatchingCandidates = { offset: num, limit: num, data: list(MatchingInvitation) };
export type MatchingCandidates = Of<typeof MatchingCandidates>;
export const noCandidates: MatchingCandidates = { offset: 0, limit: 0, data: [] };

/** What the player can do with somebody: answer them, take an invitation back, invite them. */
export type CandidateType = 'RECEIVED' | 'SENT' | 'CANDIDATE';

export type Cell =
  | { readonly is: 'title'; readonly id: string; readonly text: string }
  | { readonly is: 'friend'; readonly id: string; readonly person: MatchingInvitation; readonly candidateType: CandidateType }
  | { readonly is: 'empty'; readonly id: string }
  | { readonly is: 'more'; readonly id: string }
  | { readonly is: 'limit'; readonly id: string; readonly showText: boolean };

/** A titled block of the two columns: two cells for its header, then its people in pairs. */
export interface Section {
  readonly id: string;
  readonly data: readonly Cell[];
}
const headerCells = 2;

function fill(id: string, header: readonly Cell[], people: readonly Cell[]): Section {
  if (people.length === 0) return { id, data: [] };
  return { id, data: [...header, ...people, ...(people.length % 2 ? [{ is: 'empty', id: `${id} empty` } as const] : [])] };
}
const peopleIn = ({ data }: Section) => data.slice(headerCells).filter((cell) => cell.is === 'friend');

export function sectionOf(id: string, title: string, candidateType: CandidateType, people: readonly MatchingInvitation[]): Section {
  const header = [title, ''].map((text, i): Cell => ({ is: 'title', id: `${id} title${i}`, text }));
  const cells = people.map((person): Cell => ({ is: 'friend', id: `${id} ${person.userId}`, person, candidateType }));
  return fill(id, header, cells);
}

export const hasUser = (section: Section, userId: string): boolean => peopleIn(section).some(({ person }) => person.userId === userId);

/** Without its last person a section loses its title, too. */
export const withoutUser = (section: Section, userId: string): Section =>
  fill(
    section.id,
    section.data.slice(0, headerCells),
    peopleIn(section).filter(({ person }) => person.userId !== userId),
  );

export const withCandidateType = (section: Section, userId: string, candidateType: CandidateType): Section =>
  hasUser(section, userId)
    ? {
        ...section,
        data: section.data.map((cell) => (cell.is === 'friend' && cell.person.userId === userId ? { ...cell, candidateType } : cell)),
      }
    : section;
