/** Set by `ng build --define`; empty in a development build. */
declare const VELQUIN_SERVER: string;
declare const VELQUIN_SECRET_KEY: string;
