import { Component, computed, input } from '@angular/core';
import type { Text } from '@core/server/types';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { CONFIG_VIDEO_URL } from '../../../../config';

/** The address of the player for a video. */
export const getUrlVideo = (videoId: string): string => `${CONFIG_VIDEO_URL}/embed/${encodeURIComponent(videoId)}`;

/** A profile's promotional video, if it has one, in the same sandbox as those of posts. */
@Component({
  selector: 'profile-video',
  imports: [HtmlViewComponent],
  template: `
    @if (frame(); as frame) {
      <app-html-view post [html]="frame" />
    }
  `,
  styles: ':host { display: block; } app-html-view { margin-block: var(--vq-space-3); }',
})
export class ProfileVideoComponent {
  readonly videoId = input.required<Text>();

  protected readonly frame = computed(() => {
    const id = this.videoId();
    return id && `<iframe src="${getUrlVideo(id)}"></iframe>`;
  });
}
