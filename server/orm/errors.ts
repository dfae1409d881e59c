/** A failure that the client is told about in the server's error record. */
export class ServerError extends Error {
  readonly code: number = 200;
  readonly title: string = 'Odoo Server Error';
  readonly exception: string = 'odoo.exceptions.UserError';
  readonly type: string = 'user_error';
  /** What the real server puts behind the reason in the record's `message`. */
  readonly tail: string = '';
}

/** Refuses something with a reason for people: the record is in the wrong state, the cart is empty. */
export class UserError extends ServerError {
  override readonly tail: string = '\n';
}

/** Refuses values that a record can't hold. */
export class ValidationError extends UserError {
  override readonly exception = 'odoo.exceptions.ValidationError';
  override readonly type = 'validation_error';
  override readonly tail = '\nNone';
}

/** Refuses what the session's user has no right to. */
export class AccessError extends ServerError {
  override readonly exception = 'odoo.exceptions.AccessError';
  override readonly type = 'access_error';
}

/** The record was deleted, perhaps by somebody else. */
export class MissingError extends ServerError {
  override readonly exception = 'odoo.exceptions.MissingError';
  override readonly type = 'missing_error';
  override readonly tail = '\nNone';
}

/** Values that the server's own code stumbles over; its users read that in the words of its language. */
export class CodeError extends ServerError {
  override readonly exception = 'builtins.TypeError';
  override readonly type = 'internal_error';
}

/** No such address, model or method. */
export class NotFoundError extends ServerError {
  override readonly exception = 'werkzeug.exceptions.NotFound';
  override readonly type = 'internal_error';
}

/** The request carries no session, or one that has ended. */
export class SessionExpiredError extends ServerError {
  override readonly code = 100;
  override readonly title = 'Odoo Session Expired';
  override readonly exception = 'odoo.http.SessionExpiredException';
  override readonly type = 'internal_error';
}
