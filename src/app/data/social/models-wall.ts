/** A picture that was uploaded for a post. */
export interface Attachment {
  id: number;
  name: string;
  mimetype: string | false;
  checksum: string | false;
  url: string | false;
  type: string;
}

export const attachmentModel = ['name', 'mimetype', 'checksum', 'url', 'type'];
