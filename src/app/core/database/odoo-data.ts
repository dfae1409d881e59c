import { db } from './database';

/** @public A server request with its reply, kept for reading without a line. */
export class OdooData {
  id?: number;
  requestType = '';
  method = '';
  args = '';
  kwargs = '';
  domain = '';
  fields = '';
  sort = '';
  offset = 0;
  limit = 0;
  requestData = '';
  syncdate = '';

  constructor(
    public odooServer: string,
    public odooDB: string,
    public odooUser: string,
    public model: string,
  ) {}

  /** Updates the kept reply to the same request, or adds one: 1, or -1 when storing failed. */
  async save(): Promise<1 | -1> {
    const same = await this.search();
    const { odooData } = await db();
    try {
      const { id: _id, ...fields } = this as Partial<OdooData>;
      await (same?.id ? odooData.update(same.id, fields) : odooData.add(this));
      return 1;
    } catch {
      return -1;
    }
  }

  async search(): Promise<OdooData | undefined> {
    const { domain, fields, sort, offset, limit } = this;
    return (await db()).odooData.first({ ...this.call(), domain, fields, sort, offset, limit });
  }

  /** The kept replies to the same call that hold any of the terms. */
  async searchList(terms: string[]): Promise<OdooData[]> {
    const rows = await (await db()).odooData.all(this.call());
    const holds = (text: string, term: string) => text.toLowerCase().includes(term.toLowerCase());
    return rows.filter((row) => terms.some((term) => holds(row.requestData, term)));
  }

  private call(): Partial<OdooData> {
    const { odooServer, odooDB, odooUser, model, method, args, kwargs } = this;
    return { odooServer, odooDB, odooUser, model, method, args, kwargs };
  }
}
