import { Signal } from '../../../runtime/signal.ts';

/** Somebody who can get a gift. */
export interface Receiver {
  /** As the social network knows them, or the game where the network doesn't. */
  readonly id: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly avatar: string;
}

/** A friend in a list to choose from. */
export class FriendItem implements Receiver {
  readonly id: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly avatar: string;
  /** Has got one today. */
  readonly isServed: boolean;
  isChecked = false;
  /** They were one too many, and a tooltip at them says so. */
  isOverLimit = false;
  /** The player has checked or unchecked them. */
  readonly onUserChecked = new Signal<boolean>();

  constructor({ id, firstName = '', lastName = '', avatar }: Partial<Receiver> & Pick<Receiver, 'id' | 'avatar'>, isServed = false) {
    this.id = id;
    this.firstName = firstName;
    this.lastName = lastName;
    this.avatar = avatar;
    this.isServed = isServed;
  }

  get name(): string {
    return `${this.firstName} ${this.lastName}`.trim();
  }
}

/** Who of the friends is chosen, and how many may be. */
export class FriendSelection {
  readonly changed = new Signal<FriendItem>();
  overLimitFriend: FriendItem | undefined;

  constructor(
    readonly friends: readonly FriendItem[],
    public selectionLimit = Infinity,
    /** Whoever is checked takes the place of the one before. */
    readonly isSingle = false,
  ) {}

  get chosen(): readonly FriendItem[] {
    return this.friends.filter(({ isChecked }) => isChecked);
  }
  get selectedFriendsCount(): number {
    return this.chosen.length;
  }

  /** Answers false for one too many, who stays unchecked. */
  check(friend: FriendItem, isChecked: boolean): boolean {
    const isTooMany = isChecked && !friend.isChecked && !this.isSingle && this.selectedFriendsCount >= this.selectionLimit;
    if (isTooMany) this.overLimitFriend = friend;
    else friend.isChecked = isChecked;
    if (isChecked && this.isSingle) for (const other of this.friends) if (other !== friend) other.isChecked = false;
    friend.onUserChecked.emit(friend.isChecked);
    this.changed.emit(friend);
    return !isTooMany;
  }

  uncheckAll(): void {
    for (const friend of this.friends) friend.isChecked = false;
  }

  /** As many as may be, from the first one on. */
  selectAllowedMaximum(): void {
    let free = this.selectionLimit - this.selectedFriendsCount;
    for (const friend of this.friends) if (free > 0 && !friend.isChecked && !friend.isServed) friend.isChecked = free-- > 0;
  }

  /** One friend at most carries the mark. */
  markOverLimit(friend: FriendItem | undefined): void {
    for (const one of this.friends) one.isOverLimit = one === friend;
  }
}

/** Finds friends by the beginning of any of their names. */
export function friendSearch(friends: readonly FriendItem[]): (typed: string) => readonly FriendItem[] {
  const names = friends.map(({ name }) => ` ${name.toLocaleLowerCase()}`);
  return (typed) => {
    const wanted = ` ${typed.trim().toLocaleLowerCase()}`;
    return wanted === ' ' ? friends : friends.filter((_, i) => names[i]!.includes(wanted));
  };
}

/** A cell of the grid in which friends stand in pairs. */
export type Cell =
  | { readonly is: 'margin' | 'empty' | 'separator'; readonly id: string }
  | { readonly is: 'friend'; readonly id: string; readonly friend: FriendItem };

/** Two columns, row by row: margins around all, and a line below each pair. */
export function gridOf(friends: readonly FriendItem[]): Cell[] {
  const margins = (where: string) => [0, 1].map((i): Cell => ({ is: 'margin', id: `${where}${i}` }));
  const cells = margins('top');
  const empty = (i: number, where: string): Cell => ({ is: 'empty', id: `${where}${i}` });
  for (let i = 0; i < friends.length; i += 2) {
    const pair = [friends[i], friends[i + 1]].map((friend): Cell =>
      friend ? { is: 'friend', id: `#${friend.id}`, friend } : empty(i, 'single'),
    );
    cells.push(...pair, { is: 'separator', id: `line${i}` });
    if (i + 2 < friends.length) cells.push(empty(i, 'beside'));
  }
  return [...cells, ...margins('bottom')];
}
