/*
 * Shows one task with its tags, files and messages, and offers the actions that move it on.
 * `table` describes the record, its title and badge, and builds one action for each entry of
 * `STAGE_STEPS` besides the one for reassigning. Tags and files are stored on the task as ids only
 * and are read separately from it. Work started by a tap on a file goes through `view.act`.
 */
import { Component, inject } from '@angular/core';
import { readRecords } from '@data/erp/read-records';
import { ReportDataService } from '@data/erp/report-data.service';
import { type Attachment, attachmentModel, type Task, taskViewModel } from '@data/projects/projects.models';
import { changeStage, STAGE_STEPS, type StageStep, taskTone } from '@data/projects/task-workflow';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { type Tag, TagBadgesComponent } from '@ui/basics/tag-badges/tag-badges.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { RecordAction, ViewTable } from '@ui/records/record-view/view-table';
import { AttachmentCardComponent } from './attachment-card.component';

/**
 * Imports the sheet on demand, so its code is loaded only once somebody wants to reassign a task.
 */
const reassignSheet = () => import('./task-reassign.page').then((m) => m.TaskReassignPage);

/** One task with its files and messages; from here it goes to its next stage, or to a colleague. */
@Component({
  selector: 'app-task-view',
  imports: [
    AttachmentCardComponent,
    FieldRowComponent,
    LoadedComponent,
    RecordTabDirective,
    RecordViewComponent,
    TagBadgesComponent,
  ],
  templateUrl: './task-view.page.html',
})
export class TaskViewPage extends RecordViewPage<Task> {
  private readonly sheets = inject(SheetService);
  private readonly documents = inject(ReportDataService);

  protected override readonly table: ViewTable<Task> = {
    model: 'project.task',
    fields: taskViewModel,
    // The space between key and name is one that doesn't break, so the key is not left alone at
    // the end of a line. Without a key the name stands by itself.
    title: ({ project_key, name }) => (project_key ? `${project_key}\u00a0${name}` : name),
    // A task without a stage yields no badge. Otherwise the pair supplies both the code and the
    // text, and the tone is worked out from the whole task.
    badge: (task) => task.stage_id && { code: task.stage_id[0], text: task.stage_id[1], tone: taskTone(task) },
    hasMessages: true,
    editAddress: '/app/projects/task-edit/',
    actions: [
      { label: 'TASK_REASSIGN', quiet: true, run: (data) => this.sheets.open(reassignSheet, { data }) },
      ...STAGE_STEPS.map((step) => this.stageAction(step)),
    ],
  };

  protected readonly tags = this.view.related(({ tag_ids }) => readRecords<Tag>(this.odoo, 'project.tags', tag_ids));
  /**
   * Unlike the tags, the files are read with a list of fields.
   */
  protected readonly atach = this.view.related(({ attachment_ids }) =>
    readRecords<Attachment>(this.odoo, 'ir.attachment', attachment_ids, attachmentModel),
  );

  /**
   * The id is part of `apart`, so file 7 runs as `download 7` and each file has a name of its own.
   */
  protected onClickAttachDownload({ id, name }: Attachment): void {
    const run = () => this.documents.openDocument(`/web/content/${id}?download=true`, name);
    void this.view.act({ run, apart: `download ${id}` });
  }

  protected onClickAttachDelete({ id, name }: Attachment): void {
    void this.view.act({
      label: 'COMUN_BTN_REMOVE',
      destroys: true,
      // The question names the file, so the user sees which one is about to go.
      asks: () => `${this.translate('COMUN_BTN_REMOVE')} ${name}?`,
      quiet: true,
      // The outer list holds the arguments of the call and the inner one the ids to delete, here
      // just one.
      run: () => this.odoo.call('ir.attachment', 'unlink', [[id]]),
    });
  }

  /**
   * Turns a step of the workflow into an action of this page. It applies when the task's present
   * stage is among those the step starts from: with `from` as `[2, 3]`, a task in stage `[3,
   * 'name']` qualifies and one in stage 4 does not. A task without a stage never qualifies.
   */
  private stageAction(step: StageStep): RecordAction<Task> {
    return {
      label: step.label,
      when: ({ stage_id }) => stage_id && step.from.includes(stage_id[0]),
      // A task that is nobody's stays where it is.
      before: ({ user_id }) => user_id,
      quiet: true,
      run: (task) => changeStage(this.odoo, task, step),
    };
  }
}
