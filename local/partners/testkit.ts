/*
 * Gives the partners' tests a player on a fresh test server, and a way to post to the partners.
 * The player registers, logs in for a session, and the partners' addresses are read from the
 * configuration that the server hands out.
 */
import { loadConfig } from '../../src/runtime/server/config.ts';
import { configAddress } from '../config-address.ts';
import { testServer } from '../server/testkit.ts';

/** A new player of a server with its partners: their session, and where the partners are. */
export async function playerWithPartners(language = 'en') {
  const { server, control } = await testServer();
  const login = async (body: object) =>
    (await fetch(`${server.address}/server/main_server_path/login`, { method: 'POST', body: JSON.stringify(body) })).json();
  // Registering comes first, and the login below finds the same player by using the same
  // footprint.
  await login({ cmd: 'SA_REGISTER', footprint: 'a member' });
  const { response } = (await login({ footprint: 'a member', language })) as { response: { user_id: string; session_id: string } };
  const configuration = await loadConfig(server.address + configAddress);
  return {
    userId: response.user_id,
    sessionId: response.session_id,
    addresses: configuration as Record<'PXS_KESTRUNE_URL' | 'SUPPORT_PORTAL_API_URL' | 'VIP_CHAT_API_URL', string>,
    switchFlags: (flags: Record<string, boolean>) => control.flags(flags),
  };
}
/**
 * The body is JSON but no content type is set, so `fetch` sends it as plain text.
 */
export const post = (address: string, body: object): Promise<Response> => fetch(address, { method: 'POST', body: JSON.stringify(body) });
