/**
 * What the social networks of this computer give their users, and how the game server asks them whose a token is.
 * Nothing here is secret: anybody can be Ann.
 */
export type Network = 'facebook' | 'apple' | 'google' | 'hubsign';

export const tokenOf = (network: Network, user: string): string => `${network}-vouches-for:${user}`;

/** The user's id on that network, if the token is one of its own. */
export function userOf(network: Network, token = ''): string | undefined {
  const head = tokenOf(network, '');
  return (token.startsWith(head) && token.slice(head.length)) || undefined;
}
