import { Component } from '@angular/core';

/** Holds the place of a post that is on its way. */
@Component({
  selector: 'post-skeleton',
  template: `
    <div>
      <i class="avatar"></i>
      <i class="name"></i>
    </div>
    <i class="line"></i>
    <i class="line"></i>
    <i class="picture"></i>
  `,
  styles: `
    :host,
    i {
      display: block;
    }
    div {
      display: flex;
      align-items: center;
      gap: var(--vq-space-3);
      padding: var(--vq-space-3);
    }
    i {
      background: var(--vq-fill);
    }
    .name,
    .line {
      width: 50%;
      height: 14px;
      border-radius: 7px;
    }
    .line {
      width: auto;
      margin: 0 var(--vq-space-3) var(--vq-space-2);
    }
    .picture {
      aspect-ratio: 16 / 9;
      margin-bottom: 60px;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class PostSkeletonComponent {}
