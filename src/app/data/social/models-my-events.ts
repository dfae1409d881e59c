export { eventListModel as myEventListModel } from '../events/event-models';
