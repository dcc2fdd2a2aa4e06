import { getSessionToken, type SessionToken } from '../shared/session-token.ts';
import { ChatServiceVipChatError, ServiceVipChatError } from './errors.ts';
import { HttpClient } from './http/client.ts';
import { HttpHeaders } from './http/headers.ts';
import { type HttpContentResponse, HttpRequest } from './http/messages.ts';
import { XHRHttpBackend } from './http/xhr-backend.ts';
import { Log } from './log.ts';

/** Of the header, and of the parameter in the chat's address. */
export const SESSION_TOKEN = 'sessionToken';

/** Asks the chat's service for the player. Each question is sent once. */
export class ServiceHttpClient {
  readonly #client = new HttpClient(new XHRHttpBackend());

  constructor(
    private readonly hostUrl: string,
    private readonly sessionToken: SessionToken,
  ) {}

  /** All that the service tells of the player's chats; `unread.messagesCount` is in it. */
  getUnreadMessages(): Promise<unknown> {
    return this.sendGet(`${this.hostUrl}/vip-chat/public/v1/players/me/chats`);
  }

  async sendGet(url: string): Promise<unknown> {
    try {
      const headers = new HttpHeaders();
      headers.add(SESSION_TOKEN, getSessionToken(this.sessionToken));
      return ServiceHttpClient.parseJsonResponse(await this.#client.requestJson(new HttpRequest(url, 'GET', headers)));
    } catch (error) {
      Log.error(error instanceof Error ? error.message : String(error), error);
      throw error;
    }
  }

  static parseJsonResponse({ status, content }: HttpContentResponse): unknown {
    if (status === 200) return content;
    throw new (status === 400 || status === 500 ? ChatServiceVipChatError : ServiceVipChatError)(status, content);
  }
}
