import { vi } from 'vitest';

/** A request as it left the app. */
export interface Sent {
  url: string;
  method: string;
  headers: Record<string, string>;
  body: string;
}

type Answer = (sent: Sent) => unknown;

/** Stands in for the network: notes what is sent and answers with JSON, or with a `Response` as it is. */
export function fakeServer(answer: Answer): Sent[] {
  const requests: Sent[] = [];
  vi.stubGlobal('fetch', async (url: string, { method = 'GET', headers, body }: RequestInit = {}) => {
    const sent = { url, method, headers: headers as Record<string, string>, body: String(body ?? '') };
    requests.push(sent);
    const reply = await answer(sent);
    return reply instanceof Response ? reply : new Response(JSON.stringify(reply));
  });
  return requests;
}

export const result = (value: unknown) => ({ jsonrpc: '2.0', result: value });

/** Refuses a call whose session the server has ended. */
export const expired = { jsonrpc: '2.0', error: { code: 100, message: 'Odoo Session Expired', data: {} } };
