import { randomBytes } from 'node:crypto';
import { accountTypes } from '../../src/net/login/authentication.ts';
import { Signal } from '../../src/runtime/signal.ts';
import { type File, hashOf } from './file.ts';

/** Somebody on a platform of logins. */
export interface Account {
  readonly type: number;
  readonly id: string;
}
/** By what a player is found. */
export type Known = { readonly footprint: string } | { readonly account: Account };
type TokenKind = 'session' | 'refresh';

export const deviceAccount = (footprint: string): Account => ({ type: accountTypes.STANDALONE, id: hashOf(footprint) });

const secret = () => randomBytes(16).toString('hex');

interface Session {
  readonly player: number;
  /** In which the player's device has said that it plays, such as "de". */
  readonly language: string | null;
}

/** Who is who: the players behind devices, accounts, tokens and sessions. Of whatever lets somebody in, only hashes are kept. */
export class People {
  readonly sessionOpened = new Signal<readonly [player: number, session: string]>();
  readonly sessionsClosed = new Signal();
  readonly #sessions: Map<string, Session>;
  /** Who has logged in last. */
  newest: number | undefined;

  constructor(private readonly file: File) {
    const sessions = file.all<Session & { id: string }>('SELECT * FROM sessions ORDER BY rowid');
    this.#sessions = new Map(sessions.map((session) => [session.id, session]));
    this.newest = sessions.at(-1)?.player;
  }

  add(known: Known): number {
    const player = this.file.run('INSERT INTO players (footprint) VALUES (?)', 'footprint' in known ? hashOf(known.footprint) : null);
    if ('account' in known) this.file.run('INSERT INTO accounts VALUES (?, ?, ?)', known.account.type, known.account.id, player);
    return player;
  }

  guestOf(footprint: string): number | undefined {
    return this.playerWith(deviceAccount(footprint));
  }

  /** A device leads to the player to whom it was connected, or else to the guest who began on it. */
  playerWith({ type, id }: Account): number | undefined {
    const [connected] = this.file.all<{ player: number }>('SELECT player FROM accounts WHERE type = ? AND id = ?', type, id);
    if (connected || type !== accountTypes.STANDALONE) return connected?.player;
    return this.file.all<{ id: number }>('SELECT id FROM players WHERE footprint = ?', id)[0]?.id;
  }

  accountsOf(player: number): Account[] {
    return this.file.all('SELECT type, id FROM accounts WHERE player = ?', player);
  }

  giveAccount({ type, id }: Account, player: number): void {
    this.file.run('INSERT OR REPLACE INTO accounts VALUES (?, ?, ?)', type, id, player);
  }

  /** Whoever logged in as the one is the other from now on. */
  moveAccounts(from: number, to: number): void {
    this.file.run('UPDATE accounts SET player = ? WHERE player = ?', to, from);
    this.closeSessions(from);
  }

  issue(kind: TokenKind, { type, id }: Account): string {
    const token = secret();
    this.file.run('INSERT INTO tokens VALUES (?, ?, ?, ?)', hashOf(token), kind, type, id);
    return token;
  }

  holderOf(kind: TokenKind, token: string): Account | undefined {
    return this.file.all<Account>('SELECT type, id FROM tokens WHERE hash = ? AND kind = ?', hashOf(token), kind)[0];
  }

  forgetTokens(player: number): void {
    this.file.run('DELETE FROM tokens WHERE (type, id) IN (SELECT type, id FROM accounts WHERE player = ?)', player);
  }

  openSession(player: number, language = 'en'): string {
    const session = secret();
    this.file.run('INSERT INTO sessions VALUES (?, ?, ?)', hashOf(session), player, language);
    this.#sessions.set(hashOf(session), { player, language });
    this.newest = player;
    this.sessionOpened.emit([player, session]);
    return session;
  }

  playerIn(session: string): number | undefined {
    return this.#sessions.get(hashOf(session))?.player;
  }
  languageIn(session: string): string {
    return this.#sessions.get(hashOf(session))?.language ?? 'en';
  }

  closeSessions(player: number): void {
    this.file.run('DELETE FROM sessions WHERE player = ?', player);
    for (const [session, { player: owner }] of this.#sessions) if (owner === player) this.#sessions.delete(session);
    this.sessionsClosed.emit();
  }
}
