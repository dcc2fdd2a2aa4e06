/**
 * What the social networks of this machine give their users, and how the game server asks them whose a token is.
 * Nothing here is secret: anybody can be Ann.
 */
export type Network = 'facebook' | 'apple' | 'google' | 'hubsign';

export const tokenOf = (network: Network, user: string): string => `${network}-vouches-for:${user}`;

/** What the phone's services give Ann. */
const anns: Readonly<Record<Network, readonly [user: string, ...tokens: string[]]>> = {
  facebook: ['1234567890', 'token', 'limited-token'],
  apple: ['001.ann', 'identity-token', 'auth-code'],
  google: ['g1234', '4/0AbUR2VMeHxhWXl'],
  hubsign: ['ann'],
};

/** The user's id on that network, if the token is one of its own. */
export function userOf(network: Network, token = ''): string | undefined {
  const [ann, ...hers] = anns[network];
  if (hers.includes(token)) return ann;
  const head = tokenOf(network, '');
  return (token.startsWith(head) && token.slice(head.length)) || undefined;
}
