import { Directive, ElementRef, inject, output } from '@angular/core';

/** Pixels after which a press is a drag, and after which a drag turns the page. */
const DRAG = 10;
const TURN = 48;

/** Lets a finger or the mouse push its element aside: 1 asks for what comes next, -1 for what came before. */
@Directive({ selector: '[swiped]', host: { style: 'touch-action: pan-y; user-select: none' } })
export class SwipeDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly swiped = output<number>();

  private start?: number;
  private isDragging = false;

  /** Listens by itself: nothing that a template shows changes while the finger moves. */
  constructor() {
    this.host.addEventListener('pointerdown', (event) => this.press(event));
    this.host.addEventListener('pointermove', (event) => this.move(event));
    this.host.addEventListener('pointerup', (event) => this.release(event.clientX));
    this.host.addEventListener('pointercancel', () => this.release());
    // Left to the browser, a brisk swipe ends as a fling, and the next tap would only stop that.
    this.host.addEventListener('touchmove', (event) => this.isDragging && event.cancelable && event.preventDefault());
    // Near the screen's edge the side menu would come out as well.
    this.host.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true });
  }

  private press({ isPrimary, button, clientX }: PointerEvent): void {
    if (isPrimary && !button) this.start = clientX;
  }

  private move({ isPrimary, buttons, clientX, pointerId }: PointerEvent): void {
    if (this.start === undefined || !isPrimary || !buttons) return;
    if (!this.isDragging && Math.abs(clientX - this.start) < DRAG) return;
    // What was pressed gets no click then.
    if (!this.isDragging) this.host.setPointerCapture(pointerId);
    this.isDragging = true;
    this.host.style.translate = `${clientX - this.start}px`;
  }

  private release(end?: number): void {
    const way = this.isDragging && end !== undefined ? end - this.start! : 0;
    this.start = undefined;
    this.isDragging = false;
    this.host.style.translate = '';
    if (Math.abs(way) < TURN) return;
    this.swiped.emit(-Math.sign(way));
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    this.host.animate({ translate: [`${-Math.sign(way) * 30}%`, '0'] }, { duration: 150, easing: 'ease-out' });
  }
}
