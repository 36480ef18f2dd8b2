import { tasksApi } from "@shared/api/tasks";
console.log(tasksApi.name);
