/** Look-behinds and kinds of letters in a pattern: no build translates them, and an old engine reads nothing of a script that holds one. */
const pattern = /.{0,40}(\(\?<[=!]|[^\\]\\[pP]\{).{0,40}/;

/** The first of them in a script, with some signs around to find it by. */
export const notForOldEngines = (script: string): string | undefined => pattern.exec(script)?.[0];
