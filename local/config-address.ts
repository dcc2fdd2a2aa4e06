/** Where the game server of this machine has its configuration. */
export const configAddress = '/server/mirabond/qp_fb_en_client/assets/dynamicConfig.json';
