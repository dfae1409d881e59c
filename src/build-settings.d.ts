/** Set by `ng build --define`; empty without, as angular.json says. */
declare const VELQUIN_SERVER: string;
declare const VELQUIN_SECRET_KEY: string;
/** The app's registrations for signing in with other accounts; only a phone build needs them. */
declare const VELQUIN_FACEBOOK_APP: string;
declare const VELQUIN_FACEBOOK_TOKEN: string;
declare const VELQUIN_GOOGLE_CLIENT: string;
declare const VELQUIN_GOOGLE_IOS_CLIENT: string;
