import { Component, DestroyRef, ElementRef, inject, input, output } from '@angular/core';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** A row with a red action at its end: a finger slides it in, a mouse and the tab key bring it along. */
@Component({
  selector: 'app-sliding-row',
  imports: [IconComponent],
  template: `
    <div class="row"><ng-content /></div>
    <button
      type="button"
      class="action"
      [attr.aria-label]="label() + ': ' + name()"
      [disabled]="disabled()"
      (click)="act.emit(); slideBack()"
    >
      <app-icon name="close-circle-outline" />
      {{ label() }}
    </button>
  `,
  styles: `
    :host {
      /* 1 while the action stands beside the row without a slide. */
      --beside: 0;
      display: flex;
      overflow: auto hidden;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    .row {
      flex: 0 var(--beside) 100%;
      min-width: 0;
      scroll-snap-align: start;
    }
    .action {
      display: grid;
      flex: 0 0 72px;
      gap: var(--vq-space-1);
      place-content: center;
      justify-items: center;
      background: var(--vq-bad);
      color: var(--vq-on-act);
      font: var(--vq-label);
      font-weight: 700;
      scroll-snap-align: end;
    }
    /* A long slide widens the action over the whole row; let go, it snaps back to the button. */
    :host::after {
      content: '';
      flex: 0 0 calc((100% - 72px) * (1 - var(--beside)));
      background: var(--vq-bad);
    }
    .action:focus-visible {
      outline: 2px solid #fff;
      outline-offset: -4px;
    }
    :host(:has(.action:focus-visible)) {
      --beside: 1;
    }
    @media (hover: hover) {
      :host(:hover) {
        --beside: 1;
      }
    }
  `,
  host: { role: 'group', '[attr.aria-label]': 'name()' },
})
export class SlidingRowComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Already translated. */
  readonly label = input.required<string>();
  /** What the row shows: its action says of what. */
  readonly name = input.required<string>();
  readonly disabled = input(false);
  readonly act = output();

  constructor() {
    // Not a listener of the template, which would check every row at every touch.
    const onTouch = ({ target }: Event) => this.host.contains(target as Node) || this.slideBack();
    document.addEventListener('pointerdown', onTouch);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('pointerdown', onTouch));
  }

  protected slideBack(): void {
    if (this.host.scrollLeft) this.host.scrollTo({ left: 0, behavior: 'smooth' });
  }
}
