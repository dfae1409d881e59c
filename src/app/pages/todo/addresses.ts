/** Where the screens of the area lead to; those that end in a slash take a record's id. */
export const TODO = {
  notebooks: '/app/todo/task/notebooks',
  tasks: '/app/todo/task/tasks',
  reviews: '/app/todo/task/reviews',
  notebookAdd: '/app/todo/notebook-edit',
  notebookEdit: '/app/todo/notebook-edit/',
  notebookView: '/app/todo/notebook-view/',
  taskEdit: '/app/todo/task-edit/',
  taskView: '/app/todo/task-view/',
  reviewAdd: '/app/todo/review-edit',
  reviewEdit: '/app/todo/review-edit/',
  reviewView: '/app/todo/review-view/',
} as const;
