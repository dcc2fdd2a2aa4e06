import type { Host } from '../../runtime/host.ts';
import type { Step } from '../../runtime/steps.ts';
import type { Actions, Resources } from '../machine-kit/actions.ts';
import type { SocialBonusStepDto, SocialLiftSittingUserDto } from './api.ts';

/** How a game is shown in one place. */
interface SocialBonusGameConfig {
  /** The bonus type; of the room's edition it ends with "SocialRoom". */
  readonly gameId: string;
  readonly assetsTag: string;
  readonly scenePath: string;
  /** The node that holds the game: none in a machine. */
  readonly holderId: string;
  readonly inRoom: boolean;
}

/** What a running game knows beside its steps. */
export interface TeamTable {
  readonly host: Host;
  readonly config: SocialBonusGameConfig;
  readonly resources: Resources;
  readonly actions: Actions;
  readonly ownId: string;
  /** Those whom the room has told of, by their ids. */
  readonly users: ReadonlyMap<string, SocialLiftSittingUserDto>;
  readonly machineId: number;
  /** Asks what the game has paid, and counts it up in a text. The balance has waited for that. */
  countWin(textId: string, multiplier: number): Step<Host>;
  /** Tells the server what the player chooses, and what else the game has to say to it. */
  choose(choice: number, request?: object): void;
}

/** The show of one game, from its first step to its last. */
export interface TeamShow {
  /** The first step that the player sees. `roundId` is above 0 for those who come later. */
  open(step: SocialBonusStepDto): Step<Host>;
  step(step: SocialBonusStepDto): Step<Host>;
}
export type TeamGame = (table: TeamTable) => TeamShow;

interface TeamGameEntry {
  readonly config: SocialBonusGameConfig;
  readonly load: () => Promise<{ readonly default: TeamGame }>;
}
/** `socialBonusTypeTS`: a game of the second generation, which may be missing without anybody's fault. */
export type SocialGameEntry = TeamGameEntry & ({ readonly socialBonusType: string } | { readonly socialBonusTypeTS: string });

type Description = Pick<TeamGameEntry, 'load'> & {
  readonly type: string;
  readonly assetsTag: string;
  /** The scene in a machine, and the one in the room. */
  readonly scenes: readonly [machine: string, room: string];
  readonly isSecondGeneration?: boolean;
};

/** A game that is shown in both places, under its type and under the same with "SocialRoom". */
export const socialGame = ({ type, assetsTag, scenes, load, isSecondGeneration = false }: Description): SocialGameEntry[] =>
  scenes.map((scenePath, i) => {
    const inRoom = i === 1;
    const gameId = inRoom ? `${type}SocialRoom` : type;
    const config = { gameId, assetsTag, scenePath, holderId: inRoom ? 'holder_bonusGame' : '', inRoom };
    return { config, load, ...(isSecondGeneration ? { socialBonusTypeTS: gameId } : { socialBonusType: gameId }) };
  });
