export { eventListModel as myEventListModel } from './events.models';
