/** Played on travel maps and progress maps, by edition. */
export const presentsType = { own: 'WrappedPresents', quest: 'WrappedPresentsGlimQuest' } as const;
