const firstNames = `Ada Bo Cleo Dario Edith Finn Greta Hugo Ines Jonas Kiki Leo Mara Nils Olga Pablo Quinn Rosa Sami Tilda Udo Vera
  Walt Xenia Yusuf Zoe Amir Bette Carl Dina Emil Farah Gus Hana Ivo June Kofi`.split(/\s+/);
const initials = 'BCDFGHKLMNPRSTVWZ';

/** What somebody is called until they choose a name. */
export const nameOf = (id: number): string => `${firstNames[(id * 7) % firstNames.length]} ${initials[(id * 5) % initials.length]}.`;

export const avatars = 48;
/** The game server draws them. */
export const avatarOf = (id: number): string => `/server/avatars/${id % avatars}.png`;
