-- As hosted: whatever changes the schema tells the REST service to read it again.
create function extensions.pgrst_ddl_watch() returns event_trigger language plpgsql as $$
begin
  if not exists (select from pg_event_trigger_ddl_commands() where schema_name = 'pg_temp') then
    notify pgrst, 'reload schema';
  end if;
end
$$;
create event trigger pgrst_ddl_watch on ddl_command_end
  execute function extensions.pgrst_ddl_watch();
