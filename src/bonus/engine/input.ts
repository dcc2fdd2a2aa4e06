import type { Host } from '../../runtime/host.ts';

/** What the player does in a bonus game: a choice for the server, or a button that the client handles by itself. */
type UserActionType = 'PLAY' | 'INTERACT';
export interface BonusUserInput {
  /** The chosen item, 0 for a start button, -1 when the wait was cancelled. */
  readonly userChoose: number;
  readonly userActionType: UserActionType;
}
export const chosen = (userChoose: number, userActionType: UserActionType = 'PLAY'): BonusUserInput => ({ userChoose, userActionType });

/** Waits in a life of its own. When that is ended before the player has chosen, the answer is -1. */
export const waitForUserInput = async <I extends BonusUserInput>(
  host: Host,
  choose: (me: Host) => Promise<I>,
): Promise<I | BonusUserInput> => (await host.run(choose)) ?? chosen(-1);

/** Whether the server is told of a choice. */
export const sendTypes = ['NONE', 'INDEX'] as const;
export type SendType = (typeof sendTypes)[number];

/** The player's choice in a game that is described by markup. */
export interface MarkupSelection extends BonusUserInput {
  /** In the order in which they were chosen. */
  readonly allSelectedIndex: readonly number[];
  readonly index: number;
  readonly valueToServer: number;
  readonly sendType: SendType;
  /** The element's id. */
  readonly id: string;
  /** What a game's own code adds to the choice, for the expressions of its description. */
  readonly additionalInfo?: unknown;
  /** Chosen before the game was left, when it is found again. */
  readonly restoredIndex: readonly number[];
  readonly restoreDefaults: boolean;
}

export function selectionOf(indices: readonly number[], more: Partial<MarkupSelection> = {}): MarkupSelection {
  const index = indices.at(-1) ?? 0;
  const sendType = more.sendType ?? 'NONE';
  return {
    ...chosen(index, sendType === 'NONE' ? 'INTERACT' : 'PLAY'),
    allSelectedIndex: [...indices],
    index,
    valueToServer: -1,
    sendType,
    id: '',
    restoredIndex: [],
    restoreDefaults: false,
    ...more,
  };
}
export const fromValue = (value: number, valueToServer = -1): MarkupSelection => selectionOf([value], { valueToServer });
