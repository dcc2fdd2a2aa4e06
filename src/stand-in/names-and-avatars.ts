/** Each suits every face. */
const firstNames = `Alex Andy Ash Bo Blake Casey Charlie Chris Dale Dana Drew Eden Ellis Frankie Gray Harper Hayden Jamie Jesse Jo Jules Kai
  Kelly Kiki Kim Kit Lane Lee Lou Max Mika Morgan Nico Noa Pat Quinn Reese Remy Riley Robin Rowan Sam Sami Sasha Sky Toni Val`.split(/\s+/);
const initials = 'BCDFGHKLMNPRSTVWZ';

/** What somebody is called until they choose a name. */
export const nameOf = (id: number): string => `${firstNames[(id * 7) % firstNames.length]} ${initials[(id * 5) % initials.length]}.`;

export const avatars = 48;
/** The game server draws them. */
export const avatarOf = (id: number): string => `/server/avatars/${id % avatars}.png`;
