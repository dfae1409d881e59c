import dayjs from 'dayjs/esm';
import 'dayjs/esm/locale/es';
import zhTw from 'dayjs/esm/locale/zh-tw';
import relativeTime from 'dayjs/esm/plugin/relativeTime';
import utc from 'dayjs/esm/plugin/utc';

dayjs.extend(utc);
dayjs.extend(relativeTime);
// The app's Chinese texts are in traditional characters. `true`: known from now on, but not yet in force.
dayjs.locale('zh', { ...zhTw, name: 'zh' }, true);

/** The date library with all that the app needs of it; import it from here only. */
export { dayjs };

/** Whose words the browser is to take for dates: by itself it writes Chinese in simplified characters. */
export const localeOf = (language: string): string => (language === 'zh' ? 'zh-TW' : language);
