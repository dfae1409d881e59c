import { createGesture } from '@ionic/core/components';

const EDGE_PX = 50;

/** A swipe from the left edge, which the side menu gets only where `mayGoBack` refuses it. */
export function onSwipeBack(host: HTMLElement, mayGoBack: () => boolean, goBack: () => void): void {
  const gesture = createGesture({
    el: host,
    gestureName: 'goback-swipe',
    gesturePriority: 101,
    threshold: 10,
    canStart: ({ startX }) => startX <= EDGE_PX && mayGoBack(),
    onEnd: ({ deltaX, velocityX }) => {
      if (deltaX > host.clientWidth / 2 || velocityX > 0.2) goBack();
    },
  });
  gesture.enable();
}
