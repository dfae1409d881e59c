import { expect, it } from 'vitest';
import { htmlOfText } from './plain-text';

it('shows a typed text as it was typed', () => {
  const typed = 'Fish & "chips" <3\r\n<img src=x onerror=alert(1)>\n\nAna';
  const shown = document.createElement('div');
  shown.innerHTML = htmlOfText(typed);
  expect(shown.querySelectorAll(':not(br)')).toHaveLength(0);
  expect(shown.querySelectorAll('br')).toHaveLength(3);
  expect(shown.textContent).toBe('Fish & "chips" <3<img src=x onerror=alert(1)>Ana');
});
