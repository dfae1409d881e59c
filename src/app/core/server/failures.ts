/** What the server says of a failed call, in its own form. */
export interface ServerErrorTrace {
  code?: number;
  message?: string;
  type?: string;
  data?: {
    name?: string;
    message?: string;
    debug?: string;
    exception_type?: string;
    fault_code?: string;
  };
}

/** A call that the server refused or could not carry out. */
export class OdooError {
  constructor(
    readonly title: string,
    readonly message: string,
    readonly fullTrace: unknown,
  ) {}
}

/** A failed exchange: no answer (status 0), an error status, or a body that is not what was asked for. */
export class HttpFailure {
  readonly statusText: string;

  constructor(
    readonly status: number,
    statusText: string,
    readonly url: string,
    readonly body: unknown,
  ) {
    // HTTP/2 sends no status text; the sign-in screen tells a broken server by this one.
    this.statusText = status === 500 ? 'Internal Server Error' : statusText;
  }
}

/** Somebody has deleted the record since it was chosen, or the user may not see it any more. */
export class RecordGone extends Error {}

const outlived = new WeakSet<object>();

/** Notes that a call has failed after its user's stay: who signs in next has nothing to do with it. */
export function outlive(failure: unknown): unknown {
  if (failure instanceof Object) outlived.add(failure);
  return failure;
}

export const hasOutlived = (failure: unknown): boolean => failure instanceof Object && outlived.has(failure);

/** Ends what was begun in a session that is over: its next step would be made in the name of who has come since. */
export function endWith(session: AbortSignal): void {
  if (session.aborted) throw outlive(new Error('The stay has ended.'));
}

/**
 * Call it before a step that is taken in spite of a failure. One that has outlived its stay goes on as it came: that step
 * would be made in the name of who has come since.
 */
export function goOnAfter(failure: unknown): undefined {
  if (hasOutlived(failure)) throw failure;
}

const unsent = new WeakSet<object>();

/** Rejects with why a sign-in has failed, and so all that has waited for it: that was never sent. */
export function holdBack(failure: unknown): never {
  if (failure instanceof Object) unsent.add(failure);
  throw failure;
}

/** The frame of the screens tells of it, and tries again. */
export const isHeldBack = (failure: unknown): boolean => failure instanceof Object && unsent.has(failure);

/** What stands between the phone and the server gives up with these, whatever the server does meanwhile. */
const GATEWAY_STATUSES = [408, 502, 503, 504];

/** Whether no answer of the server came: what was asked may have been done all the same. */
export const isUnanswered = (failure: unknown): boolean =>
  failure instanceof HttpFailure &&
  !isHeldBack(failure) &&
  (failure.status < 400 || GATEWAY_STATUSES.includes(failure.status));

const SESSION_EXPIRED = 'session_expired';
const MISSING_DATABASE = /FATAL: {2}database ".+" does not exist/;

export const isSessionExpired = (failure: unknown) => failure instanceof OdooError && failure.title === SESSION_EXPIRED;

/**
 * A GET that the server has turned away by a status or by a page in place of the answer. Of a file it says that there is
 * none.
 */
export class TurnedAway extends OdooError {
  constructor(failure: HttpFailure) {
    super('AccessError', '', { data: { exception_type: 'access_error' }, failure });
  }
}

const isPage = (body: unknown) => typeof body === 'string' && /^\s*</.test(body);

export const isTurnedAway = ({ status, body }: HttpFailure) =>
  status === 401 || status === 403 || ([200, 404].includes(status) && isPage(body));

/** Whether the server doesn't know the account, or not by this password. */
export const isWrongLogin = (failure: unknown) => failure instanceof OdooError && failure.title === 'wrong_login';

/** The error member of a reply as the record with which the call is rejected. */
export function toOdooError(error: ServerErrorTrace): OdooError {
  const data = error.data ?? {};
  if (error.code === 200 && error.message === 'Odoo Server Error' && data.name === 'werkzeug.exceptions.NotFound')
    return new OdooError('page_not_found', 'HTTP Error', error);
  if (saysSessionExpired(error)) return new OdooError(SESSION_EXPIRED, '', error);
  if (error.message === 'Odoo Server Error' && MISSING_DATABASE.test(data.message ?? ''))
    return new OdooError('database_not_found', data.message!, error);
  if (data.name === 'openerp.exceptions.AccessError') return new OdooError('AccessError', data.message ?? '', error);
  return toGeneralError(error);
}

function saysSessionExpired({ code, message, data }: ServerErrorTrace): boolean {
  return (
    (code === 100 && message === 'Odoo Session Expired') ||
    (code === 300 && message === 'OpenERP WebClient Error' && (data?.debug ?? '').includes('SessionExpiredException'))
  );
}

/** Older server modules write "type -- explanation" into the fault code. */
function toGeneralError(error: ServerErrorTrace): OdooError {
  const fault = error.data?.fault_code ?? '';
  const [type = '', ...rest] = fault.split('\n')[0]!.split(' -- ');
  let trace = error;
  if (rest.length) {
    const explanation = fault.slice(type.length + 4);
    trace = { ...error, type, data: { ...error.data, fault_code: explanation } };
    if (error.code === 200 && type) return new OdooError(type, withBreaks(explanation), trace);
  }
  return new OdooError(error.message || '    ', withBreaks(error.data?.debug), trace);
}

const withBreaks = (text = '') => text.replaceAll('\n', '<br />');
