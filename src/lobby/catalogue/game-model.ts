import { clock } from '../../runtime/clock.ts';
import type { MachineRow } from '../server.ts';
import type { Mark } from '../tiles/indications.ts';

export type ProgressState = 'UNDEFINED' | 'PENDING' | 'PROGRESS' | 'DONE';

interface Download {
  /** From 0 to 1. */
  part: number;
  /** 0 while unknown. */
  bytes: number;
  stop(): void;
}

/** What a machine needs to know of the catalogue that holds it. */
export interface Listing {
  readonly isDeveloper: boolean;
  isMarked(mark: Mark, machine: number): boolean;
  isListedAs(type: 'classic' | 'glimclub', machine: GameModel): boolean;
}

/** One machine, as the lobby knows it. */
export class GameModel {
  progressState: ProgressState;
  /** While it is on its way. */
  download: Download | undefined;
  /** It may stand upright on this device. */
  isPortrait = false;
  /** When the server has told its facts. */
  readAt = clock.now();

  constructor(
    public facts: MachineRow,
    private readonly listing: Listing,
  ) {
    this.progressState = facts.isEmbedded ? 'DONE' : 'UNDEFINED';
  }

  get gameId(): number {
    return this.facts.id;
  }
  get name(): string {
    return this.facts.name;
  }
  /** From the web, in place of its own tile. */
  get gameIconUrl(): string {
    return this.facts.iconLong || this.facts.icon;
  }
  get unlockedAsRegularFromLevel(): number {
    return this.facts.level;
  }
  get isSharable(): boolean {
    return this.facts.isSharable;
  }
  get isEmbedded(): boolean {
    return this.facts.isEmbedded;
  }
  get isComingSoon(): boolean {
    return this.facts.isComingSoon;
  }
  get isMaintenance(): boolean {
    return this.facts.isMaintenance;
  }
  get isLobbyIconAnimated(): boolean {
    return this.facts.isAnimated;
  }
  get isAlternativeCurrency(): boolean {
    return this.facts.currency !== 'MONEY';
  }
  get isActiveOrDeveloper(): boolean {
    return this.facts.isActive || this.listing.isDeveloper;
  }
  get canOpen(): boolean {
    return this.isActiveOrDeveloper && !this.isComingSoon && !this.isMaintenance;
  }
  get isClassicRoom(): boolean {
    return this.listing.isListedAs('classic', this);
  }
  get isClubGame(): boolean {
    return this.listing.isListedAs('glimclub', this);
  }
  get isFavorite(): boolean {
    return this.has('favorite');
  }
  get isGameCrazeEnabled(): boolean {
    return this.has('gameCraze');
  }

  isUnlocked(level: number): boolean {
    return level >= this.facts.level;
  }
  has(mark: Mark): boolean {
    if (mark === 'New') return this.facts.isNew;
    if (mark === 'DevMode') return !this.facts.isActive;
    return this.listing.isMarked(mark, this.gameId);
  }
}
