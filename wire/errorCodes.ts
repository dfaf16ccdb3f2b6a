// All error codes. To add one, add a row here and its texts in `app/core/localization/texts`. Then throw a
// `ServiceError` with the new code or, in access rules, use `withReason`. The app shows the texts.

/** `Key` is the type of the app's text keys. It is a parameter because this file cannot import it from the app. */
export type ErrorRow<Key extends string = string> = {
  /** HTTP status of the response. */
  status: number;
  /**
   * A more general code for the same error. `hasErrorCode` accepts both codes. Older versions of the app, which do not
   * know the exact code, use the general one.
   */
  general?: 'refused' | 'missing';
  /** Text that says what happened. Without it, the app only asks the user to try again. */
  title?: Key;
  /** Text that says what the user can do. */
  description?: Key;
};

export const errorCodes = {
  /** The access rules do not allow the request. */
  refused: { status: 403 },
  /** What was requested does not exist. */
  missing: { status: 404 },
  /** The document to be created already exists. */
  exists: { status: 409 },
  /** The path, a value or the query is malformed. */
  invalid: { status: 400 },
  'signed-out': { status: 401 },
  'too-large': { status: 413 },
  /** The services cannot be reached. */
  offline: { status: 503 },
  /** Any other error. */
  failed: { status: 500 },

  /** A text in the document is too long. The user can shorten it. */
  'too-long': { status: 413, title: 'text_too_long', description: 'text_too_long_message' },
  /** The document to be updated does not exist (any more). */
  'document-deleted': {
    status: 404,
    general: 'missing',
    title: 'no_longer_exists',
    description: 'no_longer_exists_message',
  },
  /** The user has uploaded too much today. */
  'upload-limit': {
    status: 403,
    general: 'refused',
    title: 'upload_limit_reached',
    description: 'upload_limit_reached_message',
  },
  /** The user cannot start the chat, because the other member has blocked them. */
  'chat-blocked': { status: 403, general: 'refused', title: 'messages_not_accepted' },
  /** A provider is already assigned to the order, so the customer can no longer cancel it. */
  'order-taken': { status: 403, general: 'refused', title: 'order_is_taken', description: 'order_is_taken_msg' },

  /** The fee has already been paid. */
  paid: { status: 409, title: 'fee_paid_before', description: 'not_charged' },
  /** The item that the fee is for was deleted. */
  deleted: { status: 410, title: 'fee_item_deleted', description: 'not_charged' },
  /** The amount of the fee has changed. */
  repriced: { status: 409, title: 'paying_fail', description: 'fee_changed' },
} as const satisfies Record<string, ErrorRow>;

export type ErrorCode = keyof typeof errorCodes;
